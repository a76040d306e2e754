import type { QueryKey } from '@tanstack/react-query';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { getFailureText } from '@/services/answers';
import { useAuthStore } from '@/stores/auth';
import { queryClient } from '@/stores/queryClient';
import { showToast } from '@/stores/toast';

const FAILURE_TOAST_MS = 2000;
/** The second tap of a double tap comes after a quick success, too. */
const SECOND_TAP_MS = 1000;

type Options<Input extends unknown[], Result> = {
  /** What is done belongs to this, such as a site or a device: when it changes meanwhile, nothing follows. */
  of?: string | number | null;
  /** What the service knows anew afterwards: queries whose keys begin so are read again. */
  changes?: readonly QueryKey[];
  /** Runs with different input, such as the rows of a list, don't wait for one another. */
  sideBySide?: boolean;
  /** Follows success while the page is still there. */
  onDone?: (result: Result, ...input: Input) => void;
  /** Says why it failed when the service has no words of its own; a text key, or a text that is translated already. */
  failureText?: string;
  /** In place of the toast with the failure's words. */
  onFailure?: (text: string, error: unknown) => void;
};

/**
 * What the user does: one run at a time, a second tap changes nothing, a failure is told in the service's own words.
 * Nothing follows for somebody else: another account, another site, a page that has been left.
 */
export function useAction<Input extends unknown[], Result>(work: (...input: Input) => Promise<Result>, options: Options<Input, Result> = {}) {
  const { t } = useTranslation();
  const [isBusy, setBusy] = useState(false);
  const latest = useRef({ work, options });
  useLayoutEffect(() => {
    latest.current = { work, options };
  });
  const isMounted = useRef(true);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);
  const running = useRef<Input[]>([]);
  const done = useRef<{ input: Input; at: number }>(null);

  /** True when it succeeded and still matters. */
  async function run(...input: Input): Promise<boolean> {
    // Only the same thing again is a second tap; the next switch of a list is not.
    const last = done.current;
    const isSame = (other: Input) => input.every((value, index) => Object.is(value, other[index]));
    const isSecondTap = last !== null && performance.now() - last.at < SECOND_TAP_MS && isSame(last.input);
    const isRunning = latest.current.options.sideBySide ? running.current.some(isSame) : running.current.length > 0;
    if (isRunning || isSecondTap) return false;
    const { token } = useAuthStore.getState().user;
    const { of } = latest.current.options;
    const isSameAccount = () => useAuthStore.getState().user.token === token;
    const isCurrent = () => isMounted.current && isSameAccount() && latest.current.options.of === of;

    running.current.push(input);
    setBusy(true);
    try {
      const result = await latest.current.work(...input);
      done.current = { input, at: performance.now() };
      const { changes = [], onDone } = latest.current.options;
      if (isSameAccount()) for (const queryKey of changes) void queryClient.invalidateQueries({ queryKey });
      if (!isCurrent()) return false;
      onDone?.(result, ...input);
      return true;
    } catch (error) {
      const { failureText = 'common.pleaseRetry', onFailure } = latest.current.options;
      const text = getFailureText(error, t(failureText));
      if (text === null || !isCurrent()) return false;
      if (onFailure) onFailure(text, error);
      else showToast(text, { type: 'error', duration: FAILURE_TOAST_MS });
      return false;
    } finally {
      running.current = running.current.filter((other) => other !== input);
      if (isMounted.current) setBusy(running.current.length > 0);
    }
  }

  return { run, isBusy };
}
