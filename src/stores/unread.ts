/** A count as the service gives it, as a whole number of at least 0. */
export function normalizeUnreadCount(value: unknown): number {
  const count = Math.trunc(Number(value));
  return Number.isFinite(count) ? Math.max(0, count) : 0;
}

/** The number on the app's icon. */
export const getMessageBadgeCount = (unread: unknown) => normalizeUnreadCount(unread);

/** Names the account that counts belong to; empty while nobody is signed in. */
export function getUnreadAccountIdentity(token: unknown, userId: unknown): string {
  const parts = [userId, token].map((part) => String(part ?? '').trim());
  return parts.every(Boolean) ? parts.join(':') : '';
}

export const isUnreadRequestCurrent = (asked: string, current: string) => asked !== '' && asked === current;
