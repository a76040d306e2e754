/*
 * Drives the control password gate the way a page does: request a command, type a password,
 * verify, then read the store and the mocks. Each test builds gates of its own, while the mocked
 * tools are shared and set back before every test. The clock is faked, so the time that commands
 * pass without asking can be checked to the millisecond.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ServiceRefusal } from '@/services/answers';
import { createControlPasswordGate, GRACE_MS, type GateTools } from './gate';

const tools = {
  isPasswordSet: vi.fn<GateTools['isPasswordSet']>(),
  checkPassword: vi.fn<GateTools['checkPassword']>(),
  // Gives the key back untranslated, which is why the tests expect keys as messages.
  say: (key: string) => key,
  notify: vi.fn<GateTools['notify']>(),
};
const createGate = (more: Partial<GateTools> = {}, siteId = '1001') => createControlPasswordGate(siteId, () => ({ ...tools, ...more }));

/** Answers when the test says so. */
function later<T>() {
  // The promise runs its callback at once, so `resolve` is set before `later` returns; the `!`
  // tells the type checker so.
  let resolve!: (value: T) => void;
  const promise = new Promise<T>((done) => {
    resolve = done;
  });
  return { promise, resolve };
}

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000 });
  // A reset also drops one-time answers that a test left unused. The default is a site with a
  // password, and every password is right.
  tools.isPasswordSet.mockReset().mockResolvedValue(true);
  tools.checkPassword.mockReset().mockResolvedValue(true);
  tools.notify.mockReset();
});
afterEach(() => void vi.useRealTimers());

describe('the control password gate', () => {
  it('asks once, then lets commands pass for 120 seconds by the clock, though the app slept', async () => {
    const gate = createGate();
    const command = vi.fn();
    await gate.requireControlPassword(command);
    expect(command).not.toHaveBeenCalled();
    expect(gate.store.getState()).toMatchObject({ isOpen: true, mode: 'password' });
    gate.setPassword(' blank ends ');
    await gate.verify();
    expect(tools.checkPassword).toHaveBeenCalledWith(' blank ends ');
    expect(command).toHaveBeenCalledTimes(1);
    expect(gate.store.getState()).toMatchObject({ isOpen: false, password: '', isChecking: false, remainingSeconds: 120 });

    // Setting the system time moves the clock without firing timers, as when the app sleeps.
    // Verified at 1,000,000, the gate passes commands until 1,120,000: at 1,119,999 the command
    // still runs, and one millisecond later the gate asks again.
    vi.setSystemTime(Date.now() + GRACE_MS - 1);
    await gate.requireControlPassword(command);
    expect(command).toHaveBeenCalledTimes(2);
    expect(tools.isPasswordSet).toHaveBeenCalledTimes(1);

    vi.setSystemTime(Date.now() + 1);
    await gate.requireControlPassword(command);
    expect(command).toHaveBeenCalledTimes(2);
    expect(gate.store.getState()).toMatchObject({ isOpen: true, mode: 'password' });
  });

  it('opens one site only, and counts down by the clock', async () => {
    const [home, cottage] = [createGate(), createGate({}, '1002')];
    await home.requireControlPassword(vi.fn());
    home.setPassword('right');
    await home.verify();
    const command = vi.fn();
    await cottage.requireControlPassword(command);
    expect(command).not.toHaveBeenCalled();
    expect(cottage.store.getState()).toMatchObject({ isOpen: true, remainingSeconds: 0 });

    // The clock has stood still since `verify`, so `ms` counts from the start of the grace time.
    // Nothing calls `tick` on its own here.
    const secondsAfter = (ms: number) => {
      vi.setSystemTime(1_000_000 + ms);
      home.tick();
      return home.store.getState().remainingSeconds;
    };
    // Seconds are rounded up and never fall below 0: after 58,999 ms there are 61,001 left, which
    // gives 62, and after 119,001 ms the last 999 still give 1.
    expect([1, 58_999, 119_001, GRACE_MS, 3_600_000].map(secondsAfter)).toEqual([120, 62, 1, 0, 0]);
  });

  it('keeps the command through a wrong password', async () => {
    const gate = createGate();
    const command = vi.fn();
    await gate.requireControlPassword(command);
    // A plain false and a refusal by the service both count as a wrong password: the field is
    // emptied and the command keeps waiting. Only the refusal brings a text of its own for the
    // notice. The third try falls back to the default answer, true.
    tools.checkPassword.mockResolvedValueOnce(false).mockRejectedValueOnce(new ServiceRefusal('One try left'));
    gate.setPassword('wrong');
    await gate.verify();
    expect(tools.notify).toHaveBeenLastCalledWith('控制密码错误', 'alarm');
    gate.setPassword('wrong again');
    await gate.verify();
    expect(command).not.toHaveBeenCalled();
    expect(gate.store.getState()).toMatchObject({ isOpen: true, password: '', problem: '输入错误，请重新输入' });
    expect(tools.notify).toHaveBeenLastCalledWith('One try left', 'alarm');
    gate.setPassword('right');
    await gate.verify();
    expect(command).toHaveBeenCalledTimes(1);
  });

  it('leads to where the password is set while the site has none', async () => {
    tools.isPasswordSet.mockResolvedValue(false);
    const gate = createGate();
    await gate.requireControlPassword(vi.fn());
    expect(gate.store.getState()).toMatchObject({ isOpen: true, mode: 'unset', isChecking: false });
    expect(tools.notify).not.toHaveBeenCalled();
  });

  it('stays closed when the service refuses to say whether there is a password', async () => {
    tools.isPasswordSet.mockRejectedValue(new ServiceRefusal('Not now'));
    const gate = createGate();
    await gate.requireControlPassword(vi.fn());
    expect(gate.store.getState()).toMatchObject({ isOpen: false, isChecking: false });
    expect(tools.notify.mock.calls).toEqual([['Not now', 'alarm']]);
  });

  it('never releases the command of a page that closed meanwhile', async () => {
    const answer = later<boolean>();
    tools.checkPassword.mockReturnValue(answer.promise);
    const gate = createGate();
    const command = vi.fn();
    await gate.requireControlPassword(command);
    gate.setPassword('right');
    // Not awaited, so that the cancel falls between the question and its answer. `verify` has
    // already called `checkPassword` by the time it returns its promise.
    const verified = gate.verify();
    gate.cancelControlPassword();
    answer.resolve(true);
    await verified;
    expect(command).not.toHaveBeenCalled();
    // The late answer no longer matches a waiting request, so even a right password starts no
    // grace time.
    expect(gate.store.getState().remainingSeconds).toBe(0);
  });

  it('opens no dialog for a request that a newer one replaced', async () => {
    const [first, second] = [later<boolean>(), later<boolean>()];
    // Each request asks `isPasswordSet` before it first waits, so the first answer belongs to the
    // older request and the second to the newer.
    tools.isPasswordSet.mockReturnValueOnce(first.promise).mockReturnValueOnce(second.promise);
    const gate = createGate();
    const [older, newer] = [vi.fn(), vi.fn()];
    const requests = [gate.requireControlPassword(older), gate.requireControlPassword(newer)];
    first.resolve(false);
    await requests[0];
    // The older answer would have opened the "unset" dialog, but its request is no longer the
    // waiting one. The gate still counts one running call, so `isChecking` stays true.
    expect(gate.store.getState()).toMatchObject({ isOpen: false, isChecking: true });
    second.resolve(true);
    await requests[1];
    gate.setPassword('right');
    await gate.verify();
    expect([older, newer].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);
  });

  it('tells why a released command failed, and leaves later failures to the page', async () => {
    const gate = createGate();
    const fail = () => Promise.reject(new ServiceRefusal('The device is offline'));
    await gate.requireControlPassword(fail);
    gate.setPassword('right');
    await gate.verify();
    expect(tools.notify).toHaveBeenLastCalledWith('The device is offline', 'alarm');
    // The grace time began before the command ran, so its failure doesn't end it. The second call
    // therefore runs the command directly, and the rejection reaches the caller instead of a
    // notice.
    await expect(gate.requireControlPassword(fail)).rejects.toThrow('The device is offline');
  });

  it('asks for every command when told to, and for none without a site', async () => {
    const strict = createGate({ alwaysVerify: true });
    await strict.requireControlPassword(vi.fn());
    strict.setPassword('right');
    await strict.verify();
    await strict.requireControlPassword(vi.fn());
    // With `alwaysVerify` a right password leaves no grace time behind, so the next command opens
    // the dialog again.
    expect(strict.store.getState()).toMatchObject({ isOpen: true, remainingSeconds: 0 });

    const command = vi.fn();
    // An empty site id stops the request before the service is asked; the gate only warns.
    await createGate({}, '').requireControlPassword(command);
    expect(command).not.toHaveBeenCalled();
    expect(tools.notify).toHaveBeenLastCalledWith('缺少站点信息', 'warning');
  });
});
