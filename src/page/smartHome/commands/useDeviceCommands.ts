import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { controlDevice } from '@/queries/smartHomeDevice';
import { useAuthStore } from '@/stores/auth';
import { showToast } from '@/stores/toast';
import { createDeviceCommands, type CommandState, type CommandTools } from './deviceCommands';

const getToken = () => useAuthStore.getState().user.token;

function watchUser() {
  const token = getToken();
  return () => getToken() === token;
}

/**
 * The one way to send a command to a smart-home device: one at a time, busy until the device follows, truthful when it doesn't.
 * `of` names what the page shows, such as a site: when that changes, nobody waits for the device any more.
 */
export function useDeviceCommands(of: string) {
  const { t } = useTranslation('smartHome');
  const [state, setState] = useState<CommandState>({ deviceId: null, isAccepted: false });
  const tools = useRef<CommandTools>(null!);
  useLayoutEffect(() => {
    tools.current = {
      send: controlDevice,
      say: (key) => t(key),
      notify: (text, type) => showToast(text, { type, duration: type === 'success' ? 1600 : 2000 }),
      onChange: setState,
      watchUser,
    };
  }, [t]);
  const [commands] = useState(() => createDeviceCommands(() => tools.current));
  useEffect(() => commands.forget, [commands, of]);
  return { busyDeviceId: state.deviceId, isAccepted: state.isAccepted, run: commands.run };
}
