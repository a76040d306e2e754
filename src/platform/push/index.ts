import Constants, { ExecutionEnvironment } from 'expo-constants';
import { getSetting } from '@/lib/settings';
import type { NotificationListeners, NotificationPermission, PushData, PushTokens } from './types';

export type * from './types';

type Service = typeof import('expo-notifications');

/** Null inside the development host and where the service can't be loaded. */
const service = loadService();

function loadService(): Service | null {
  if (Constants.executionEnvironment === ExecutionEnvironment.StoreClient) return null;
  try {
    const loaded = require('expo-notifications') as Service;
    loaded.setNotificationHandler({
      handleNotification: async () => ({ shouldShowBanner: true, shouldShowList: true, shouldPlaySound: true, shouldSetBadge: false }),
    });
    return loaded;
  } catch {
    return null;
  }
}

function requireService(): Service {
  if (!service) throw new Error('Notifications are unavailable');
  return service;
}

const toPermission = ({ granted, canAskAgain, status }: { granted: boolean; canAskAgain: boolean; status: string }): NotificationPermission => ({
  granted: granted || status === 'granted',
  canAskAgain,
  status,
});

export async function getNotificationPermissionsAsync(): Promise<NotificationPermission> {
  return toPermission(await requireService().getPermissionsAsync());
}

export async function requestNotificationPermissionsAsync(): Promise<NotificationPermission> {
  return toPermission(await requireService().requestPermissionsAsync());
}

export async function areSystemNotificationsEnabled(): Promise<boolean> {
  return service ? (await getNotificationPermissionsAsync()).granted : false;
}

async function readToken(read: () => Promise<{ data?: unknown }>): Promise<string | undefined> {
  try {
    const { data } = await read();
    return typeof data === 'string' ? data : undefined;
  } catch (error) {
    console.warn('push token', error);
    return undefined;
  }
}

export async function getPushTokensIfGranted(): Promise<PushTokens> {
  if (!service || !(await areSystemNotificationsEnabled())) return {};
  const expoPushToken = await readToken(() => service.getExpoPushTokenAsync({ projectId: getSetting('EXPO_PUBLIC_PUSH_PROJECT_ID') }));
  const devicePushToken = await readToken(() => service.getDevicePushTokenAsync());
  return { ...(expoPushToken && { expoPushToken }), ...(devicePushToken && { devicePushToken }) };
}

export function addNotificationListeners({ onArrival, onTap }: NotificationListeners): () => void {
  if (!service) return () => {};
  const dataOf = ({ request }: { request: { content: { data?: unknown } } }) => (request.content.data ?? {}) as PushData;
  const arrivals = service.addNotificationReceivedListener((notification) => onArrival?.(dataOf(notification)));
  const taps = service.addNotificationResponseReceivedListener(({ notification }) => onTap?.(dataOf(notification)));
  return () => {
    arrivals.remove();
    taps.remove();
  };
}

export async function setBadgeCount(count: number): Promise<void> {
  await service?.setBadgeCountAsync(count).catch(() => false);
}
