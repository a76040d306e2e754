/** Browsers have no such key; their back button leaves the page. */
export function onBackKey(_listener: () => boolean | void): () => void {
  return () => {};
}
