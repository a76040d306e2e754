import { requireOptionalNativeModule } from 'expo';
import Constants, { ExecutionEnvironment } from 'expo-constants';
import { getSetting } from '@/lib/settings';
import type { NotificationListeners, NotificationPermission, PushData, PushTokens } from './types';

export type * from './types';

type Service = typeof import('expo-notifications');

/** Null inside the development host and where the service can't be loaded. */
const service = loadService();

function loadService(): Service | null {
  if (Constants.executionEnvironment === ExecutionEnvironment.StoreClient) return null;
  // Without its native part, loading the library would end the app before the error could be caught.
  if (!requireOptionalNativeModule('ExpoNotificationsEmitter')) return null;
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

type Notification = { request: { identifier?: string; content: { data?: unknown } } };

const dataOf = ({ request }: Notification) => (request.content.data ?? {}) as PushData;

let lastTapped: string | undefined;

/** Hands a tap over once; the library keeps the latest one and may tell it twice. */
function handOver({ notification }: { notification: Notification }, onTap: (data: PushData) => void) {
  const { identifier } = notification.request;
  service?.clearLastNotificationResponse();
  if (identifier !== undefined && identifier === lastTapped) return;
  lastTapped = identifier;
  onTap(dataOf(notification));
}

export function addNotificationListeners({ onArrival, onTap }: NotificationListeners): () => void {
  if (!service) return () => {};
  const listeners = [service.addNotificationReceivedListener((notification) => onArrival?.(dataOf(notification)))];
  if (onTap) {
    listeners.push(service.addNotificationResponseReceivedListener((response) => handOver(response, onTap)));
    // The tap that started the app came before anybody could listen.
    const earlier = service.getLastNotificationResponse();
    if (earlier) handOver(earlier, onTap);
  }
  return () => {
    for (const listener of listeners) listener.remove();
  };
}

export async function setBadgeCount(count: number): Promise<void> {
  await service?.setBadgeCountAsync(count).catch(() => false);
}
