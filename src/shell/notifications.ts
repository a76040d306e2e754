import { router, usePathname, type Href } from 'expo-router';
import { useEffect, useState } from 'react';
import { getAlarmRoute } from '@/models/alarms/alarmRoute';
import { getMessageRoute } from '@/page/messages/messageRecord';
import { addNotificationListeners, type PushData } from '@/platform/push';
import { useAuthStore } from '@/stores/auth';
import { queryClient } from '@/stores/queryClient';
import { refreshFamilyList, refreshSiteList, refreshUnread } from '@/stores/session';

const ALARM = 1;
const SYSTEM_MESSAGE = 2;
const FAMILY_APPLICATION = 3;
const SERVICE_MESSAGE = 7;

const typeOf = ({ datatype, dataType }: PushData) => Number(datatype ?? dataType);

/** The page that a tapped notification opens, if any. */
export function getNotificationRoute(data: PushData): Href | null {
  const type = typeOf(data);
  if (type === ALARM) return getAlarmRoute(data.alarmId);
  if (type === SYSTEM_MESSAGE || type === SERVICE_MESSAGE) return getMessageRoute(data, type);
  if (type === FAMILY_APPLICATION) return { pathname: '/page/messages/family', params: data as Record<string, string> };
  return null;
}

function refreshFamilies() {
  void refreshSiteList('', { force: true });
  void refreshFamilyList({ force: true });
}

/** Whatever shows alarms or messages follows the one that has just been told. */
const refreshTold = () =>
  queryClient.invalidateQueries({ predicate: ({ queryKey }) => ['security', 'alarms', 'messages'].some((name) => queryKey.includes(name)) });

export function useNotificationRouting() {
  const [tapped, setTapped] = useState<PushData | null>(null);
  const isInitialized = useAuthStore((state) => state.authInitialized);
  const isAtEntrance = usePathname() === '/';
  useEffect(() => {
    // A tap may start the app: its page opens once the app has found its own way in.
    if (!tapped || !isInitialized || isAtEntrance) return;
    setTapped(null);
    const route = getNotificationRoute(tapped);
    if (!route || !useAuthStore.getState().user.token) return;
    if (typeOf(tapped) === FAMILY_APPLICATION) refreshFamilies();
    router.replace(route);
  }, [tapped, isInitialized, isAtEntrance]);

  useEffect(
    () =>
      addNotificationListeners({
        onArrival(data) {
          if (typeOf(data) === FAMILY_APPLICATION) refreshFamilies();
          void refreshTold();
          void refreshUnread({ force: true });
        },
        onTap(data) {
          if (__DEV__) console.log('消息接收', data);
          setTapped(data);
        },
      }),
    [],
  );
}
