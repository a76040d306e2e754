/** Hosted pages share the app's origin in a browser; the session's storage there is theirs alone, and a reload keeps it. */
export function forgetHostedPages(): void {
  globalThis.sessionStorage?.clear();
}
