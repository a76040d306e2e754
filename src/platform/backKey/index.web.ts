/** Browsers have no such key; their back button leaves the page. */
export function onBackKey(_listener: () => boolean | void): () => void {
  return () => {};
}

type Listener = (event: PopStateEvent) => void;

const listeners = new Set<Listener>();
// Browsers call the window's listeners in the order of their coming: this file is loaded before the router begins to listen.
globalThis.addEventListener?.('popstate', (event) => listeners.forEach((listener) => listener(event)));

/**
 * Stays at this address, the present one unless named, until the returned function is called: the browser's buttons call the listener instead, whose false lets them go.
 * They have changed the address before anybody is asked, so it is put back.
 */
export function holdBrowserBack(listener: () => boolean | void, address = window.location.href): () => void {
  const { href } = new URL(address, window.location.href);
  let isReturning = false;
  const onPopState: Listener = (event) => {
    const isAway = window.location.href !== href;
    if (!isReturning && (!isAway || listener() === false)) return;
    event.stopImmediatePropagation();
    isReturning = isAway;
    if (isAway) window.history.forward();
  };
  listeners.add(onPopState);
  return () => void listeners.delete(onPopState);
}
