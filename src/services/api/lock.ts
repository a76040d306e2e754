import type { RequestOptions } from '../request';
import { post, quon, type Id } from './calls';

const TIME_OUT_MS = 10_000;

const ask =
  <Body extends { deviceId: Id }>(action: string) =>
  (body: Body, signal?: RequestOptions['signal']) =>
    post(quon(`/v1/device/doorLock/${action}`), body, { signal, timeoutMs: TIME_OUT_MS });

/** Its data is the state itself: 0 locked, 1 unlocked. */
export const getDoorLockStatus = ask<{ deviceId: Id }>('status');

export const controlDoorLock = ask<{ deviceId: Id; command: 'open' }>('control');
