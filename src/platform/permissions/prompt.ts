let open = 0;

/** While the system asks for a permission, the app counts as in the background; nobody has left it. */
export async function duringPrompt<T>(ask: () => Promise<T>): Promise<T> {
  open += 1;
  try {
    return await ask();
  } finally {
    open -= 1;
  }
}

export const isPromptOpen = () => open > 0;
