import { useIsFocused } from 'expo-router';
import { useEffect, useState } from 'react';
import { toText } from '@/lib/text';
import { refreshRooms } from '@/queries/rooms';
import { onAppEvent, SMART_HOME_DEVICE_LIST_REFRESH_EVENT } from '@/stores/events';

/** The service needs a moment until a new device stands in its lists. */
const SECOND_LOOK_MS = 2000;

/** Reads the rooms again when another page has changed their devices, now or at the next visit, and once more a little later. */
export function useDeviceListEvents(siteId: string) {
  const isFocused = useIsFocused();
  const [change, setChange] = useState({ count: 0, isServed: true });

  useEffect(
    () =>
      onAppEvent(SMART_HOME_DEVICE_LIST_REFRESH_EVENT, (event) => {
        const changedId = toText(event?.homeId);
        if (!changedId || changedId === siteId) setChange(({ count }) => ({ count: count + 1, isServed: false }));
      }),
    [siteId],
  );

  const isDue = isFocused && !change.isServed;
  useEffect(() => {
    if (!isDue) return undefined;
    let timer: ReturnType<typeof setTimeout>;
    let isOver = false;
    void refreshRooms(siteId).finally(() => {
      if (isOver) return;
      timer = setTimeout(() => {
        setChange((current) => ({ ...current, isServed: true }));
        void refreshRooms(siteId);
      }, SECOND_LOOK_MS);
    });
    return () => {
      isOver = true;
      clearTimeout(timer);
    };
  }, [isDue, change.count, siteId]);
}
