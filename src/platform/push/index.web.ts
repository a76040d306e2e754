import type { NotificationListeners, NotificationPermission, PushTokens } from './types';

export type * from './types';

// The service pushes to phones only.

export async function getNotificationPermissionsAsync(): Promise<NotificationPermission> {
  throw new Error('Notifications are unavailable');
}

export const requestNotificationPermissionsAsync = getNotificationPermissionsAsync;

export async function areSystemNotificationsEnabled(): Promise<boolean> {
  return false;
}

export async function getPushTokensIfGranted(): Promise<PushTokens> {
  return {};
}

export function addNotificationListeners(_listeners: NotificationListeners): () => void {
  return () => {};
}

export async function setBadgeCount(_count: number): Promise<void> {}
