type Listener = () => void;

let isPending = false;
const listeners = new Set<Listener>();

/** A start-up splash covers the app; work that can wait does. */
export function beginStartupSplash() {
  isPending = true;
}

export function finishStartupSplash() {
  isPending = false;
  const waiting = [...listeners];
  listeners.clear();
  for (const listener of waiting) listener();
}

/** Calls the listener once no splash covers the app, at once if none does. */
export function onStartupSplashFinished(listener: Listener): () => void {
  if (!isPending) {
    listener();
    return () => {};
  }
  listeners.add(listener);
  return () => listeners.delete(listener);
}

export const isStartupSplashPending = () => isPending;
