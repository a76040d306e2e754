import { createStore } from 'zustand/vanilla';
import { getFailureText, ServiceRefusal } from '@/services/answers';
import { RequestError } from '@/services/request';
import { MissingKeys } from '@/services/serviceKey';

/** After the right password, commands pass for this long. */
export const GRACE_MS = 120_000;

/** What the page asked for, such as switching a device off. */
export type GuardedAction = () => unknown;

export type GateState = {
  isOpen: boolean;
  /** "unset": the site has no control password yet. Stays while the dialog fades. */
  mode: 'password' | 'unset';
  password: string;
  /** What was wrong with the last password. */
  problem: string | null;
  isChecking: boolean;
  remainingSeconds: number;
};

export type GateTools = {
  isPasswordSet: () => Promise<boolean>;
  checkPassword: (password: string) => Promise<boolean>;
  /** Every command asks, none passes on the strength of an earlier one. */
  alwaysVerify?: boolean;
  passwordErrorText?: string;
  /** The text of a key in the user's language. */
  say: (key: string) => string;
  notify: (text: string | null, type: 'success' | 'warning' | 'alarm') => void;
};

const closed = { isOpen: false, password: '', problem: null };

/** Holds one site's commands back until the user has typed its control password. */
export function createControlPasswordGate(siteId: string, getTools: () => GateTools) {
  const store = createStore<GateState>()(() => ({ ...closed, mode: 'password', isChecking: false, remainingSeconds: 0 }));
  const { getState, setState } = store;
  /** The request whose command the dialog releases; an answer to any other one comes too late. */
  let waiting: { action: GuardedAction } | null = null;
  let passesUntil = 0;
  let running = 0;

  async function track(work: () => Promise<void>) {
    running += 1;
    setState({ isChecking: true });
    try {
      await work();
    } finally {
      running -= 1;
      setState({ isChecking: running > 0 });
    }
  }

  /** A failed command may bring a text of its own; the client's errors speak to developers. */
  function explain(error: unknown): string | null {
    const { say } = getTools();
    if (error instanceof MissingKeys) return say('加密失败，请重试');
    const own = error instanceof Error && !(error instanceof RequestError) ? error.message : '';
    return getFailureText(error, own || say('操作失败'));
  }

  function hasSite(): boolean {
    if (!siteId) getTools().notify(getTools().say('缺少站点信息'), 'warning');
    return siteId !== '';
  }

  /** Brings the time left up to date. Timers sleep with the app, so the clock alone decides. */
  function tick() {
    setState({ remainingSeconds: Math.max(0, Math.ceil((passesUntil - Date.now()) / 1000)) });
  }

  /** Resolves once the dialog is open, or once the command has run when nothing needs asking. */
  async function requireControlPassword(action: GuardedAction) {
    if (!getTools().alwaysVerify && Date.now() < passesUntil) {
      await action();
      return;
    }
    if (!hasSite()) return;
    const request = { action };
    waiting = request;
    await track(async () => {
      const { isPasswordSet, notify } = getTools();
      try {
        const isSet = await isPasswordSet();
        if (waiting === request) setState({ ...closed, isOpen: true, mode: isSet ? 'password' : 'unset' });
      } catch (error) {
        if (waiting !== request) return;
        waiting = null;
        notify(explain(error), 'alarm');
      }
    });
  }

  async function verify() {
    const request = waiting;
    const { password, isChecking } = getState();
    const { checkPassword, alwaysVerify, passwordErrorText, say, notify } = getTools();
    if (!request || isChecking || !hasSite()) return;
    if (!password) {
      notify(say('请输入密码'), 'warning');
      return;
    }
    await track(async () => {
      let isReleased = false;
      try {
        let reason = '';
        const isRight = await checkPassword(password).catch((error: unknown) => {
          if (!(error instanceof ServiceRefusal)) throw error;
          reason = error.message;
          return false;
        });
        if (waiting !== request) return;
        if (!isRight) {
          setState({ password: '', problem: passwordErrorText || say('输入错误，请重新输入') });
          notify(passwordErrorText || reason || say('控制密码错误'), 'alarm');
          return;
        }
        waiting = null;
        isReleased = true;
        passesUntil = alwaysVerify ? 0 : Date.now() + GRACE_MS;
        tick();
        setState(closed);
        notify(say('控制密码验证成功'), 'success');
        await request.action();
      } catch (error) {
        if (isReleased || waiting === request) notify(explain(error), 'alarm');
      }
    });
  }

  const setPassword = (password: string) => setState({ password, problem: null });

  /** Closes the dialog; the command that waited never runs. */
  function cancelControlPassword() {
    waiting = null;
    setState(closed);
  }

  return { store, tick, setPassword, requireControlPassword, verify, cancelControlPassword };
}
