/** Nothing of a page outlives its web view. */
export function forgetHostedPages(): void {}
