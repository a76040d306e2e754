/*
 * Drives the command runner with a mocked `send`, recorded messages and fake timers. `turnOff` and
 * `stop` build the commands, and the shared `said`, `busy` and `user` collect or steer what the
 * tools do, so they are reset before each test. Advancing the clock moves a command through its
 * answer, its readings of the device and its end.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ServiceRefusal } from '@/services/answers';
import { createDeviceCommands, type CommandTools, type DeviceCommand } from './deviceCommands';

const send = vi.fn<CommandTools['send']>();
const said: string[] = [];
const busy: (string | null)[] = [];
let user = 'mia';

const tools: CommandTools = {
  send,
  say: (key) => key,
  notify: (text) => void said.push(text),
  // Accepted states are left out, so one finished command leaves exactly its device id and then
  // null in `busy`.
  onChange: ({ deviceId, isAccepted }) => void (isAccepted || busy.push(deviceId)),
  watchUser: () => {
    // The name is copied when the command starts; changing `user` later makes the returned check
    // false.
    const former = user;
    return () => user === former;
  },
};

/** Turns a lit lamp off; each later reading gives the next state. */
function turnOff(states: unknown[] = [], more: Partial<DeviceCommand> = {}): DeviceCommand & { reads: () => number } {
  let reads = 0;
  // The last state repeats once the list is used up: with [1], every reading gives 1. An empty
  // list gives undefined.
  const readStatus = async () => states[Math.min(reads++, states.length - 1)];
  const payload = { homeId: '1', deviceId: 'lamp', actionItemField: 'switchOff', value: 0 };
  return { deviceId: 'lamp', isOffline: false, prepare: () => ({ payload, currentStatus: 1, targetStatus: 0, readStatus }), reads: () => reads, ...more };
}
/**
 * Without statuses there is nothing to confirm, and without `readStatus` nothing is read at the
 * end.
 */
const stop = () => turnOff([], { interrupts: true, prepare: () => ({ payload: { homeId: '1', deviceId: 'lamp', actionItemField: 'stop', value: 1 } }) });
const sentFields = () => send.mock.calls.map(([{ actionItemField }]) => actionItemField);

beforeEach(() => {
  vi.useFakeTimers();
  send.mockReset().mockResolvedValue(undefined);
  // The arrays are emptied in place because `tools` holds on to these same two.
  said.length = busy.length = 0;
  user = 'mia';
});
afterEach(() => void vi.useRealTimers());

const create = () => createDeviceCommands(() => tools);

describe('a command to a device', () => {
  it('is sent once by two quick taps and stays busy until the device follows', async () => {
    const { run } = create();
    const onSettled = vi.fn();
    const command = turnOff([1, 1, 0], { onSettled });
    void run(command);
    void run(command);
    // Readings fall at 2000, 4000 and 6000 ms. At 5900 ms two have given 1, so the command is
    // still busy and the third tap is dropped; the next reading gives 0 and settles it.
    await vi.advanceTimersByTimeAsync(5_900);
    void run(command);
    expect([sentFields(), busy, onSettled.mock.calls]).toEqual([['switchOff'], ['lamp'], []]);
    await vi.advanceTimersByTimeAsync(20_000);
    expect([command.reads(), busy, onSettled.mock.calls]).toEqual([3, ['lamp', null], [[true]]]);
    expect(said).toEqual(['指令下发成功']);
  });

  it('takes the second tap for one also when nothing needs confirming', async () => {
    const { run } = create();
    void run(turnOff([], { prepare: () => ({ payload: { homeId: '1', deviceId: 'lamp', actionItemField: 'switchOn', value: 1 } }) }));
    // Busy lasts at least 600 ms even after an immediate answer, so a tap at 200 ms is still
    // dropped.
    await vi.advanceTimersByTimeAsync(200);
    void run(turnOff());
    await vi.advanceTimersByTimeAsync(1_000);
    expect([sentFields(), busy]).toEqual([['switchOn'], ['lamp', null]]);
  });

  it('reads the device once when it can not tell whether it followed', async () => {
    const command = turnOff([0]);
    // An unknown present state rules out polling. The single reading comes after the runner is
    // idle again, only to refresh what is shown.
    void create().run({ ...command, prepare: async () => ({ ...(await command.prepare())!, currentStatus: null }) });
    await vi.advanceTimersByTimeAsync(20_000);
    expect([command.reads(), said, busy]).toEqual([1, ['指令下发成功'], ['lamp', null]]);
  });

  it('says so when the device never follows', async () => {
    void create().run(turnOff([1]));
    // The fifth and last reading is at 10 000 ms, so the warning is out by 11 000 ms.
    await vi.advanceTimersByTimeAsync(11_000);
    expect(said).toEqual(['指令下发成功', '指令已下发，设备尚未确认']);
    expect(busy).toEqual(['lamp', null]);
  });

  it.each<[string, Partial<DeviceCommand>, Error | undefined, string]>([
    ['an offline device', { isOffline: true }, undefined, '设备离线，无法控制'],
    ['a device without such a command', { prepare: () => null }, undefined, '缺少设备参数'],
    ['a refusal', {}, new ServiceRefusal(' No power '), '指令下发失败：No power'],
    ['a refusal without a reason', {}, new ServiceRefusal(), '指令下发失败'],
    ['a lost connection', {}, new Error('socket hang up'), '指令下发失败'],
  ])('tells of %s and reads nothing again', async (_name, more, answer, text) => {
    if (answer) send.mockRejectedValue(answer);
    const command = turnOff([0], more);
    void create().run(command);
    await vi.advanceTimersByTimeAsync(20_000);
    expect([said, command.reads()]).toEqual([[text], 0]);
  });

  it('is stopped at once, but never before it has arrived', async () => {
    let answer = () => {};
    // The first answer is held back by hand. The first stop waits for it, and the second is
    // dropped because an unanswered stop is already running.
    send.mockReturnValueOnce(
      new Promise((resolve) => {
        answer = resolve;
      }),
    );
    const { run } = create();
    const open = turnOff([1]);
    void run(open);
    void run(stop());
    void run(stop());
    await vi.advanceTimersByTimeAsync(300);
    expect(sentFields()).toEqual(['switchOff']);
    answer();
    await vi.advanceTimersByTimeAsync(20_000);
    // The stop marks the earlier command as over while it is still unanswered, so that one never
    // starts reading.
    expect([sentFields(), open.reads(), busy.at(-1)]).toEqual([['switchOff', 'stop'], 0, null]);

    void run(turnOff([1]));
    await vi.advanceTimersByTimeAsync(3_000);
    void run(stop());
    // Zero milliseconds only let pending promises run: the earlier command has its answer, so the
    // stop goes out without a wait.
    await vi.advanceTimersByTimeAsync(0);
    expect(sentFields().slice(2)).toEqual(['switchOff', 'stop']);
    await vi.advanceTimersByTimeAsync(20_000);
    expect(said).not.toContain('指令已下发，设备尚未确认');
  });

  it('ends with its page, and says nothing to the next user', async () => {
    const { run, forget } = create();
    const command = turnOff([1]);
    void run(command);
    await vi.advanceTimersByTimeAsync(3_000);
    // One reading was made at 2000 ms. The wait that ends at 4000 ms then finds the command over
    // and reads no more.
    forget();
    await vi.advanceTimersByTimeAsync(20_000);
    expect([command.reads(), said]).toEqual([1, ['指令下发成功']]);

    void run(turnOff([1]));
    // The user changes after `run` has noted the former one but before `prepare` has been awaited,
    // so the command ends unsent and without a message.
    user = 'leo';
    await vi.advanceTimersByTimeAsync(20_000);
    expect(said).toEqual(['指令下发成功']);
  });
});
