/** A phone wants to know the app's root as soon as its script has run. */
export function launch(_prepared: Promise<string | null>, load: () => void) {
  load();
}
