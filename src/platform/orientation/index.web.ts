// Browsers turn a page only in their own full-screen mode; the page shows as the window stands.

export async function enterLandscape(): Promise<void> {}

export async function exitPortrait(): Promise<void> {}
