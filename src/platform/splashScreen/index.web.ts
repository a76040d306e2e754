// A browser shows the page's own background until the app draws.

export function holdNativeSplash(_fadeMs: number) {}

export function hideNativeSplash() {}

export function setWindowBackground(color: string) {
  document.body.style.backgroundColor = color;
}
