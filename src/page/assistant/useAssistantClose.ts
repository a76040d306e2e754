import { useNavigation } from 'expo-router';
import { useCallback, useEffect, useLayoutEffect, useRef, useState, type RefObject } from 'react';
import { leaveScreen } from '@/hooks/navigation';
import { holdBrowserBack } from '@/platform/backKey';
import { endSession } from '@/stores/session';
import { useAuthStore } from '@/stores/auth';
import type { EnergyAgentWebViewHandle } from './host/EnergyAgentWebView';
import { ASSISTANT } from './pageState';

const CLOSE_MS = 15_000;

/** What follows once the page may go. */
type Exit = () => void;

/** The part of the router that can hold a screen back. */
type Guarded = {
  isFocused: () => boolean;
  dispatch: (action: object) => void;
  addListener: (event: 'beforeRemove', listener: (event: { preventDefault: () => void; data: { action: object } }) => void) => () => void;
};

type Options = {
  host: RefObject<EnergyAgentWebViewHandle | null>;
  /** False while the present page has nothing that could be lost. */
  isInUse: RefObject<boolean>;
};

/** The assistant closes once its page agrees; if it doesn't, the user decides. */
export function useAssistantClose({ host, isInUse }: Options) {
  const navigation = useNavigation() as unknown as Guarded;
  const [isClosing, setClosing] = useState(false);
  const [refused, setRefused] = useState<{ exit: Exit } | null>(null);
  const attempt = useRef<object | null>(null);
  const hasLeft = useRef(false);
  useEffect(
    () => () => {
      attempt.current = null;
    },
    [],
  );

  const abandon = useCallback(() => {
    attempt.current = null;
    setClosing(false);
    setRefused(null);
  }, []);

  const leave = useCallback((exit: Exit) => {
    if (hasLeft.current) return;
    hasLeft.current = true;
    setClosing(true);
    setRefused(null);
    exit();
  }, []);

  const requestAiAssistantClose = useCallback(
    async (exit: Exit = leaveScreen) => {
      if (hasLeft.current || attempt.current) return;
      const page = host.current;
      if (!page || !isInUse.current) {
        leave(exit);
        return;
      }
      const own = {};
      attempt.current = own;
      setClosing(true);
      const tooLate = new Promise<false>((resolve) => setTimeout(() => resolve(false), CLOSE_MS));
      const agreement = Promise.all([page.prepareClose(), page.exitChartFullscreen()]).then(
        ([agrees]) => agrees,
        () => false,
      );
      const agrees = await Promise.race([agreement, tooLate]);
      if (attempt.current !== own) return;
      if (agrees) leave(exit);
      else {
        setClosing(false);
        setRefused({ exit });
      }
    },
    [host, isInUse, leave],
  );

  /** The session is over for the assistant, so it is for the app: the sign-in screen follows. */
  const requestAiAssistantLogin = useCallback(() => {
    attempt.current = null;
    leave(() => void endSession());
  }, [leave]);

  // Whatever would take the page off the screen waits for its agreement; only the end of the session doesn't.
  const latest = useRef(requestAiAssistantClose);
  useLayoutEffect(() => {
    latest.current = requestAiAssistantClose;
  });
  useEffect(() => {
    const mayGo = () => {
      const isSignedIn = Boolean(useAuthStore.getState().user.token);
      return hasLeft.current || !isSignedIn || !navigation.isFocused() || !host.current || !isInUse.current;
    };
    const stopListening = navigation.addListener('beforeRemove', (event) => {
      if (mayGo()) return;
      event.preventDefault();
      void latest.current(() => navigation.dispatch(event.data.action));
    });
    const letBrowserGo = holdBrowserBack(() => {
      if (mayGo()) return false;
      void latest.current();
      return true;
    }, ASSISTANT);
    return () => {
      stopListening();
      letBrowserGo();
    };
  }, [navigation, host, isInUse]);

  return {
    isClosing,
    isLeaving: useCallback(() => hasLeft.current || attempt.current !== null, []),
    requestAiAssistantClose,
    requestAiAssistantLogin,
    abandon,
    /** Open while the page has refused: the user stays, or leaves all the same. */
    question: { isOpen: refused !== null, stay: abandon, forceClose: () => refused && leave(refused.exit) },
  };
}
