/** A browser has its stored values at once: the first calls leave before the app loads, and "/" needs no detour to where it leads. */
export function launch(prepared: Promise<string | null>, load: () => void) {
  void prepared
    .catch(() => null)
    .then((path) => {
      if (path && window.location.pathname === '/') window.history.replaceState(null, '', path);
      // In the next task, so that the calls are on their way.
      setTimeout(load);
    });
}
