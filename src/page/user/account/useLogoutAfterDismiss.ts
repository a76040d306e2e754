import { useEffect, useLayoutEffect, useMemo, useRef } from 'react';

type Actions = { dismiss: () => void; logout: () => Promise<void>; onError: (error: unknown) => void };

/** Signs out once its sheet has fully closed: no sheet may remain over the next screen. */
export function useLogoutAfterDismiss(actions: Actions) {
  const latest = useRef(actions);
  useLayoutEffect(() => {
    latest.current = actions;
  });
  const state = useRef({ isMounted: false, isPending: false, isRunning: false }).current;
  useEffect(() => {
    state.isMounted = true;
    return () => {
      state.isMounted = false;
      state.isPending = false;
    };
  }, [state]);

  return useMemo(
    () => ({
      confirmLogout() {
        if (!state.isMounted || state.isPending || state.isRunning) return;
        state.isPending = true;
        latest.current.dismiss();
      },
      async onDismiss() {
        if (!state.isMounted || !state.isPending || state.isRunning) return;
        state.isPending = false;
        state.isRunning = true;
        try {
          await latest.current.logout();
        } catch (error) {
          if (state.isMounted) latest.current.onError(error);
        } finally {
          state.isRunning = false;
        }
      },
    }),
    [state],
  );
}
