import { useState } from 'react';
import { useTextParams } from '@/hooks/useTextParams';
import { firstText } from '@/lib/read';
import { toText } from '@/lib/text';
import { useAuthStore } from '@/stores/auth';
import { useSelectedSiteId } from '@/stores/site';

type Params = 'deviceId' | 'devId' | 'homeId' | 'deviceName' | 'roomId' | 'roomName' | 'online';

/** The lock that the address names. It belongs to the selected site: once another one is selected, nothing is read of it any more. */
export function useSmartLockRoute() {
  const params = useTextParams<Params>();
  const selected = useSelectedSiteId();
  const isSignedIn = useAuthStore(({ user }) => Boolean(user.token));
  // Without a site in the address it is a lock of the site that was selected when the page opened.
  const [opened, setOpened] = useState(selected);
  if (!opened && selected) setOpened(selected);
  const deviceId = firstText(params.deviceId, params.devId);
  const siteId = firstText(params.homeId, opened);
  return {
    lock: { siteId, deviceId },
    deviceName: toText(params.deviceName),
    room: { roomId: toText(params.roomId), roomName: toText(params.roomName) },
    isOnline: params.online !== '0',
    isEnabled: isSignedIn && deviceId !== '' && siteId !== '' && selected === siteId,
  };
}
