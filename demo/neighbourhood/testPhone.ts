/*
 * Puts the app's Bluetooth code on top of the simulated radio within one process. Requests call
 * the radio's actions directly, while events come back through timers, so under a faked clock they
 * arrive only when time is moved on. finish does that moving while a test waits.
 */
import { vi } from 'vitest';
import { createCentralOver } from '../../src/platform/bluetooth/overLine';
import { LineError, type Line } from '../../src/platform/neighbourhood/line';
import type { Fields } from '../call';
import { Trouble, type Actions, type Visitor } from './bridge';
import type { SimulatedDevice } from './device';
import { createRadio } from './radio';

/** For tests: the app beside simulated devices, with no server between them, so that a test can turn the clock. */
export function createTestLine(actions: Actions): Line {
  const listeners = new Map<string, Set<(details: never) => void>>();
  const cleaners: (() => void)[] = [];
  const tell = (event: string, details: object) => listeners.get(event)?.forEach((listener) => listener(details as never));
  // The timer puts an event behind the code that is running now, so a listener is not called in
  // the middle of an action.
  const visitor: Visitor = { say: (event, details) => void setTimeout(() => tell(event, details)), onLeave: (clean) => cleaners.push(clean) };
  let isClosed = false;
  return {
    ask: async (action, input = {}) => {
      if (isClosed) throw new LineError('closed', 'The line to the devices is closed');
      try {
        // The round trip through JSON leaves the action what a real line would carry: fields that
        // are undefined vanish.
        return (await actions[action]!(JSON.parse(JSON.stringify(input)) as Fields, visitor)) as never;
      } catch (error) {
        throw new LineError(error instanceof Trouble ? error.code : 'failed', (error as Error).message);
      }
    },
    on: (event, listener) => {
      const all = listeners.get(event) ?? new Set();
      listeners.set(event, all.add(listener));
      return () => void all.delete(listener);
    },
    close: () => {
      if (isClosed) return;
      isClosed = true;
      cleaners.forEach((clean) => clean());
      tell('closed', {});
    },
  };
}

export async function createTestPhone(devices: SimulatedDevice[]) {
  const radio = createRadio(devices);
  return { radio, central: await createCentralOver(createTestLine(radio.actions)) };
}

/** Lets time pass until the work is done. */
export async function finish<Result>(work: Promise<Result>): Promise<Result> {
  let isDone = false;
  const mark = () => {
    isDone = true;
  };
  // Handles both outcomes, so a rejection stops the clock too; the caller still gets it from the
  // returned promise.
  work.then(mark, mark);
  // Small steps let the work set new timers between them. After 300 seconds of faked time the
  // clock is left alone.
  for (let passed = 0; !isDone && passed < 300_000; passed += 100) await vi.advanceTimersByTimeAsync(100);
  return work;
}
