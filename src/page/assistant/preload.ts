type Preparer = () => Promise<void>;

/** An assistant that was loaded ahead gets itself ready before it is shown. */
function createPreload() {
  let preparer: Preparer | null = null;
  return {
    register(next: Preparer): () => void {
      preparer = next;
      return () => {
        if (preparer === next) preparer = null;
      };
    },
    prepareOpen: async () => preparer?.(),
  };
}

export const energyAgentH5Preload = createPreload();
