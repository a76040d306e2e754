import { wait } from '@/lib/wait';
import { getFailureText } from '@/services/answers';
import type { SmartHomeControlPayload } from '@/services/api/smartHome';
import { pollControlStatusChange, shouldPollOppositeControlStatus } from './controlStatus';

/** The second tap of a double tap comes after a quick answer, too. */
const SECOND_TAP_MS = 600;

/** What is sent, and how to tell that the device has followed. */
type DeviceOrder = {
  payload: SmartHomeControlPayload;
  currentStatus?: unknown;
  targetStatus?: unknown;
  /** Reads the device again and gives its state. Only the change of a known state needs confirming. */
  readStatus?: () => Promise<unknown>;
};

export type DeviceCommand = {
  deviceId: string;
  /** Only what the device itself has said: unknown is not offline. */
  isOffline: boolean;
  /** Null when the device can't be told that. */
  prepare: () => DeviceOrder | null | Promise<DeviceOrder | null>;
  /** Goes out also while an earlier command waits for the device, and ends that wait: the stop of a shutter, the next brightness. */
  interrupts?: boolean;
  /** The service took the command. */
  onAccepted?: () => void;
  /** Whether the device was seen to follow; not called where nothing needs confirming. */
  onSettled?: (hasFollowed: boolean) => void;
};

export type CommandState = {
  /** The device to which a command is under way. */
  deviceId: string | null;
  /** Its answer is there, and only the device is awaited. */
  isAccepted: boolean;
};

const idle: CommandState = { deviceId: null, isAccepted: false };

export type CommandTools = {
  send: (payload: SmartHomeControlPayload) => Promise<void>;
  /** The text of a key in the user's language. */
  say: (key: string) => string;
  notify: (text: string, type: 'success' | 'warning' | 'alarm') => void;
  onChange: (state: CommandState) => void;
  /** Tells later whether the user is still the same: nothing is said to the next one. */
  watchUser: () => () => boolean;
};

type Run = { interrupts: boolean; isAnswered: boolean; isOver: boolean; answered: Promise<void> };

/** Sends one command at a time, stays busy until the device follows, and says so when it doesn't. */
export function createDeviceCommands(getTools: () => CommandTools) {
  let running: Run | null = null;

  /** The answer of the service; null when the command did not get through, which the user has been told. */
  async function dispatch(command: DeviceCommand, isSameUser: () => boolean): Promise<DeviceOrder | null> {
    const { send, say } = getTools();
    const notify: CommandTools['notify'] = (...news) => isSameUser() && getTools().notify(...news);
    try {
      const order = await command.prepare();
      if (!isSameUser()) return null;
      if (!order) {
        notify(say('缺少设备参数'), 'warning');
        return null;
      }
      await send(order.payload);
      notify(say('指令下发成功'), 'success');
      return order;
    } catch (error) {
      const reason = getFailureText(error, '')?.trim();
      if (reason !== undefined) notify(say('指令下发失败') + (reason && `：${reason}`), 'alarm');
      return null;
    }
  }

  async function run(command: DeviceCommand): Promise<void> {
    const { interrupts = false, deviceId, isOffline, onAccepted, onSettled } = command;
    if (running && (!interrupts || (running.interrupts && !running.isAnswered))) return;
    if (isOffline) {
      getTools().notify(getTools().say('设备离线，无法控制'), 'warning');
      return;
    }

    const earlier = running;
    const isSameUser = getTools().watchUser();
    let setAnswered = () => {};
    const own: Run = {
      interrupts,
      isAnswered: false,
      isOver: false,
      answered: new Promise((resolve) => {
        setAnswered = resolve;
      }),
    };
    running = own;
    getTools().onChange({ deviceId, isAccepted: false });
    const settled = wait(SECOND_TAP_MS);

    // It must not overtake what it is to change.
    if (earlier) earlier.isOver = true;
    await earlier?.answered;
    const order = await dispatch(command, isSameUser);
    own.isAnswered = true;
    setAnswered();

    const isCurrent = () => !own.isOver && isSameUser();
    if (order && isCurrent()) {
      getTools().onChange({ deviceId, isAccepted: true });
      onAccepted?.();
    }
    const isAwaited = shouldPollOppositeControlStatus(order?.currentStatus, order?.targetStatus);
    if (order?.readStatus && isCurrent() && isAwaited) {
      const hasFollowed = await pollControlStatusChange({ ...order, fetchSnapshot: order.readStatus, resolveStatus: (status) => status, isCurrent });
      if (isCurrent()) {
        onSettled?.(hasFollowed);
        if (!hasFollowed) getTools().notify(getTools().say('指令已下发，设备尚未确认'), 'warning');
      }
    }
    await settled;
    if (running !== own) return;
    running = null;
    getTools().onChange(idle);
    // What nobody waits for is shown all the same, such as where a shutter has stopped.
    if (!isAwaited && isSameUser()) void order?.readStatus?.().catch(() => null);
  }

  /** Nobody waits for the device any more: the page has closed or shows another one. */
  function forget() {
    if (!running) return;
    running.isOver = true;
    running = null;
    getTools().onChange(idle);
  }

  return { run, forget };
}
