/** Browsers keep it to themselves; whoever uses one there also has the keyboard's ways. */
export function subscribeScreenReader(_listener: (isOn: boolean) => void): () => void {
  return () => {};
}
