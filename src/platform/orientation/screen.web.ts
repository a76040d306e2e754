// Browsers turn a page only in their own full-screen mode; the page shows as the window stands.

export async function lockSideways(): Promise<void> {}

export async function lockUpright(): Promise<void> {}

export const isLockedSideways = async () => true;

export function showStatusBar(_isShown: boolean): void {}
