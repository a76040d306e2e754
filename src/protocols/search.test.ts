import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { AdapterState, Central } from '@/platform/bluetooth/types';
import { createFoundDevices, openCentral, startSearch } from './search';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function createCentral({ isAllowed = true, state = 'poweredOn' as AdapterState } = {}) {
  const listeners = new Set<(state: AdapterState) => void>();
  const central = {
    requestAccess: vi.fn<Central['requestAccess']>(async () => (isAllowed ? 'granted' : 'refused')),
    getState: async () => state,
    onStateChange: (listener: (state: AdapterState) => void) => {
      listeners.add(listener);
      listener(state);
      return () => void listeners.delete(listener);
    },
    startScan: vi.fn<Central['startScan']>(async () => {}),
    stopScan: vi.fn(async () => {}),
    connect: vi.fn(),
    destroy: vi.fn(async () => {}),
  } satisfies Central;
  return { central, listeners, become: (next: AdapterState) => listeners.forEach((listener) => listener(next)) };
}

const busy = Object.assign(new Error('busy'), { code: 'failed' });
const missing = Object.assign(new Error('no module'), { code: 'unavailable' });

it.each([
  ['the third try', [busy, busy], 1550, 3],
  ['no further try without the module', [missing], 0, 1],
])('gets a central with %s', async (_what, failures, after, tries) => {
  const { central } = createCentral();
  const create = vi.fn(async () => central);
  for (const failure of failures) create.mockRejectedValueOnce(failure);
  const outcome = vi.fn();
  openCentral(create, new AbortController().signal).then(outcome, outcome);
  await vi.advanceTimersByTimeAsync(after);
  expect(outcome).toHaveBeenCalledExactlyOnceWith(failures[0] === missing ? missing : central);
  expect(create).toHaveBeenCalledTimes(tries);
});

it('keeps no central that nobody wants any more', async () => {
  const { central } = createCentral();
  const screen = new AbortController();
  const opened = openCentral(async () => {
    screen.abort();
    return central;
  }, screen.signal);
  expect(await opened).toBeNull();
  expect(central.destroy).toHaveBeenCalledOnce();
});

const options = (more: object = {}) => ({
  signal: new AbortController().signal,
  serviceUuids: ['a'],
  adapterTimeoutMs: 1600,
  onHeard: vi.fn(),
  onFailure: vi.fn(),
  ...more,
});

it.each([
  [{}, 'searching'],
  [{ isAllowed: false }, 'refused'],
  [{ state: 'poweredOff' as const }, 'poweredOff'],
  [{ state: 'unknown' as const }, 'unknown'],
])('a phone with %o: %s', async (phone, expected) => {
  const { central, listeners } = createCentral(phone);
  const started = startSearch(central, options());
  await vi.advanceTimersByTimeAsync(1600);
  expect(await started).toBe(expected);
  expect(central.startScan).toHaveBeenCalledTimes(expected === 'searching' ? 1 : 0);
  expect(listeners.size).toBe(0);
});

it('waits for an adapter that comes up, as long as somebody waits with it', async () => {
  const { central, become } = createCentral({ state: 'resetting' });
  const started = startSearch(central, options({ adapterTimeoutMs: undefined }));
  await vi.advanceTimersByTimeAsync(60_000);
  become('unknown');
  become('poweredOn');
  expect(await started).toBe('searching');

  const screen = new AbortController();
  const other = createCentral({ state: 'resetting' });
  const ended = startSearch(other.central, options({ signal: screen.signal, adapterTimeoutMs: undefined }));
  await vi.advanceTimersByTimeAsync(0);
  screen.abort();
  expect(await ended).toBe('ended');
  expect(other.listeners.size).toBe(0);
});

it('leaves no scan running that starts after its end', async () => {
  const { central } = createCentral();
  const screen = new AbortController();
  central.startScan.mockImplementation(async () => screen.abort());
  expect(await startSearch(central, options({ signal: screen.signal }))).toBe('ended');
  expect(central.stopScan).toHaveBeenCalledTimes(2);
});

it('shows new devices at once and changes now and then', async () => {
  const shown: string[] = [];
  const found = createFoundDevices<{ id: string; rssi: number }>((devices) => shown.push(devices.map(({ id, rssi }) => id + rssi).join()));
  found.add({ id: 'a', rssi: 1 });
  found.add({ id: 'b', rssi: 1 });
  for (const rssi of [2, 3, 4]) found.add({ id: 'a', rssi });
  await vi.advanceTimersByTimeAsync(349);
  expect(shown).toEqual(['a1', 'a1,b1']);
  await vi.advanceTimersByTimeAsync(1);
  found.add({ id: 'b', rssi: 5 });
  found.clear();
  await vi.advanceTimersByTimeAsync(1000);
  expect(shown).toEqual(['a1', 'a1,b1', 'a4,b1', '']);
});
