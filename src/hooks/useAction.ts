import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { isOfCommand } from '@/queries/command';
import { getFailureText } from '@/services/answers';
import { useAuthStore } from '@/stores/auth';
import { showToast } from '@/stores/toast';

const FAILURE_TOAST_MS = 2000;
/** The second tap of a double tap comes after a quick success, too. */
export const SECOND_TAP_MS = 1000;

type Options<Input extends unknown[], Result> = {
  /** What is done belongs to this, such as a site or a device: when it changes meanwhile, nothing follows. The same done to another one is something else. */
  of?: string | number | null;
  /** Runs with different input, such as the rows of a list, don't wait for one another. */
  sideBySide?: boolean;
  /** Names what is done: the id of what it is done to, and the wanted value. The same again is a second tap. */
  idOf?: (...input: Input) => string | number;
  /** Follows success while the page is still there. */
  onDone?: (result: Result, ...input: Input) => void;
  /** Says why it failed when the service has no words of its own; a text key, or a text that is translated already. It may be read on another page: let it name what failed. */
  failureText?: string;
  /** In place of the toast with the failure's words, while the page is still there. */
  onFailure?: (text: string, error: unknown) => void;
};

type Value = string | number | boolean | null | undefined;
type Plain = Value | readonly Value[];

type Action<Input extends unknown[]> = {
  /** True when it succeeded and still matters. */
  run: (...input: Input) => Promise<boolean>;
  isBusy: boolean;
};

/**
 * What the user does: one run at a time, a second tap changes nothing, a failure is told in the service's own words.
 * Nothing follows for somebody else: another account, another site, a page that has been left. Only why a command failed is told there, too.
 */
export function useAction<Input extends Plain[], Result>(work: (...input: Input) => Promise<Result>, options?: Options<Input, Result>): Action<Input>;
/** Plain input names itself. A record doesn't, as it is made anew at each render. */
export function useAction<Input extends unknown[], Result>(
  work: (...input: Input) => Promise<Result>,
  options: Options<Input, Result> & Required<Pick<Options<Input, Result>, 'idOf'>>,
): Action<Input>;
export function useAction<Input extends unknown[], Result>(work: (...input: Input) => Promise<Result>, options: Options<Input, Result> = {}): Action<Input> {
  const { t } = useTranslation();
  const [busy, setBusy] = useState<readonly Run[]>([]);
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
  const running = useRef<readonly Run[]>([]);
  const done = useRef<Run & { at: number }>(null);
  const setRunning = (runs: readonly Run[]) => {
    running.current = runs;
    if (isMounted.current) setBusy(runs);
  };

  async function run(...input: Input): Promise<boolean> {
    const { of, sideBySide, idOf } = latest.current.options;
    const own: Run = { of, id: idOf ? String(idOf(...input)) : JSON.stringify(input) };
    const isSame = (other: Run) => other.of === of && other.id === own.id;
    // Only the same thing again is a second tap; the next switch of a list is not.
    const isSecondTap = done.current !== null && performance.now() - done.current.at < SECOND_TAP_MS && isSame(done.current);
    const isRunning = running.current.some(sideBySide ? isSame : (other) => other.of === of);
    if (isRunning || isSecondTap) return false;
    const { token } = useAuthStore.getState().user;
    const isSameAccount = () => useAuthStore.getState().user.token === token;
    const isCurrent = () => isMounted.current && isSameAccount() && latest.current.options.of === of;

    setRunning([...running.current, own]);
    try {
      const result = await latest.current.work(...input);
      done.current = { ...own, at: performance.now() };
      if (!isCurrent()) return false;
      latest.current.options.onDone?.(result, ...input);
      return true;
    } catch (error) {
      const { failureText = 'common.pleaseRetry', onFailure } = latest.current.options;
      const text = getFailureText(error, t(failureText));
      if (text === null || !isSameAccount()) return false;
      if (isCurrent() && onFailure) onFailure(text, error);
      else if (isCurrent() || isOfCommand(error)) showToast(text, { type: 'error', duration: FAILURE_TOAST_MS });
      return false;
    } finally {
      setRunning(running.current.filter((other) => other !== own));
    }
  }

  return { run, isBusy: busy.some((one) => one.of === options.of) };
}

type Run = { of: unknown; id: string };
