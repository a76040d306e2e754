import { useEffect, useLayoutEffect, useMemo, useRef, type ReactElement } from 'react';
import { useTranslation } from 'react-i18next';
import { Keyboard } from 'react-native';
import { useStore } from 'zustand';
import { firstText } from '@/lib/read';
import { toText, twoDigits } from '@/lib/text';
import { checkControlPassword, readHasControlPassword } from '@/queries/controlPassword';
import { showToast } from '@/stores/toast';
import { useUser } from '@/stores/useUser';
import { useNavigateOnce } from '@/hooks/navigation';
import { ControlPasswordDialog } from './ControlPasswordDialog';
import { createControlPasswordGate, type GateTools, type GuardedAction } from './gate';

export type ContainerControlPasswordGate = {
  /** The gate talks to the service, or runs the command that it let through. */
  checking: boolean;
  remainingSeconds: number;
  /** How long commands still pass without asking; empty when they don't. */
  remainingText: string;
  /** Put before a command: asks for the site's control password where needed, then runs the command. */
  requireControlPassword: (action: GuardedAction) => Promise<void>;
  cancelControlPassword: () => void;
  /** The page places it once, anywhere. */
  controlPasswordDialog: ReactElement;
};

const formatTime = (seconds: number) => [Math.floor(seconds / 60), seconds % 60].map(twoDigits).join(':');

/** Guards a page's commands to the devices of one site. A page that closes, or turns to another site, starts anew. */
export function useContainerControlPasswordGate(
  containerId: string | null | undefined,
  options: Pick<GateTools, 'alwaysVerify' | 'passwordErrorText'> = {},
): ContainerControlPasswordGate {
  const { t } = useTranslation('smartHome');
  const { user } = useUser();
  const navigate = useNavigateOnce();
  const siteId = toText(containerId);

  const tools = useRef<GateTools>(null!);
  useLayoutEffect(() => {
    tools.current = {
      ...options,
      isPasswordSet: () => readHasControlPassword(siteId),
      checkPassword: (password) => checkControlPassword(siteId, password),
      say: (key) => t(key),
      notify: (text, type) => showToast(text, { type, duration: type === 'success' ? 1600 : 2000 }),
    };
  });
  const gate = useMemo(() => createControlPasswordGate(siteId, () => tools.current), [siteId]);
  const state = useStore(gate.store);
  useEffect(() => gate.cancelControlPassword, [gate]);

  const isOpen = state.remainingSeconds > 0;
  useEffect(() => {
    if (!isOpen) return undefined;
    const timer = setInterval(gate.tick, 1000);
    return () => clearInterval(timer);
  }, [isOpen, gate]);

  function cancel() {
    gate.cancelControlPassword();
    Keyboard.dismiss();
  }

  function setUp() {
    cancel();
    navigate({ pathname: '/page/home/editControlPassword', params: { containerId: siteId, email: firstText(user.email, user.phone, user.loginCode) } });
  }

  return {
    checking: state.isChecking,
    remainingSeconds: state.remainingSeconds,
    remainingText: isOpen ? t('免验证剩余 {{time}}', { time: formatTime(state.remainingSeconds) }) : '',
    requireControlPassword: gate.requireControlPassword,
    cancelControlPassword: cancel,
    controlPasswordDialog: (
      <ControlPasswordDialog state={state} onType={gate.setPassword} onVerify={() => void gate.verify()} onSetUp={setUp} onCancel={cancel} />
    ),
  };
}
