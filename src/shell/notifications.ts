import { router, usePathname } from 'expo-router';
import { useEffect, useState } from 'react';
import { closeOverlays } from '@/components/ui/modalStack';
import { toText } from '@/lib/text';
import { getAlarmRoute } from '@/models/alarms/alarmRoute';
import { MESSAGE_TYPE } from '@/models/messages/messageTypes';
import { addNotificationListeners, type PushData } from '@/platform/push';
import { useAuthStore } from '@/stores/auth';
import { refreshFamilyList, refreshSiteList, refreshTold, refreshUnread } from '@/stores/session';

const typeOf = ({ datatype, dataType }: PushData) => Number(datatype ?? dataType);

/**
 * The page that a tapped notification opens, if any. A link on some web page can pass for a tap:
 * so the notification only tells what it is about, and the words come from the service.
 */
export function getNotificationRoute(data: PushData) {
  const type = typeOf(data);
  const id = toText(data.msgServiceBusinessId);
  if (type === MESSAGE_TYPE.alarm) return getAlarmRoute(data.alarmId);
  if (type === MESSAGE_TYPE.family) return { pathname: '/page/messages/family' } as const;
  if (type !== MESSAGE_TYPE.system && type !== MESSAGE_TYPE.service) return null;
  if (!id) return { pathname: type === MESSAGE_TYPE.system ? '/page/messages/system' : '/page/messages/service' } as const;
  return { pathname: '/page/messages/[id]', params: { id, type: String(type) } } as const;
}

const getPath = ({ pathname, params }: { pathname: string; params?: { id: string } }) => pathname.replace('[id]', params?.id ?? '');

function refreshFamilies() {
  void refreshSiteList('', { force: true });
  void refreshFamilyList({ force: true });
}

export function useNotificationRouting() {
  const [tapped, setTapped] = useState<PushData | null>(null);
  const isInitialized = useAuthStore((state) => state.authInitialized);
  const path = usePathname();
  useEffect(() => {
    // A tap may start the app: its page opens once the app has found its own way in.
    if (!tapped || !isInitialized || path === '/') return;
    setTapped(null);
    const route = getNotificationRoute(tapped);
    if (!route || !useAuthStore.getState().user.token) return;
    if (typeOf(tapped) === MESSAGE_TYPE.family) refreshFamilies();
    void refreshTold();
    // On top, so that the back key leads to where one was, and nothing that was begun there is lost.
    closeOverlays();
    if (path !== getPath(route)) router.push(route);
  }, [tapped, isInitialized, path]);

  useEffect(
    () =>
      addNotificationListeners({
        onArrival(data) {
          if (typeOf(data) === MESSAGE_TYPE.family) refreshFamilies();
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
