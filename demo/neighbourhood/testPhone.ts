import { createCentralOver } from '../../src/platform/bluetooth/overLine';
import { LineError, type Line } from '../../src/platform/neighbourhood/line';
import type { Fields } from '../call';
import { Trouble, type Visitor } from './bridge';
import type { SimulatedDevice } from './device';
import { createRadio } from './radio';

/** For tests: the app's Bluetooth beside simulated devices, with no server between them, so that a test can turn the clock. */
export async function createTestPhone(devices: SimulatedDevice[]) {
  const radio = createRadio(devices);
  const listeners = new Map<string, Set<(details: never) => void>>();
  const cleaners: (() => void)[] = [];
  const say: Visitor['say'] = (event, details) => void setTimeout(() => listeners.get(event)?.forEach((listener) => listener(details as never)));
  const visitor: Visitor = { say, onLeave: (clean) => cleaners.push(clean) };
  const line: Line = {
    ask: async (action, input = {}) => {
      try {
        return (await radio.actions[action]!(JSON.parse(JSON.stringify(input)) as Fields, visitor)) as never;
      } catch (error) {
        throw new LineError(error instanceof Trouble ? error.code : 'failed', (error as Error).message);
      }
    },
    on: (event, listener) => {
      const all = listeners.get(event) ?? new Set();
      listeners.set(event, all.add(listener));
      return () => void all.delete(listener);
    },
    close: () => cleaners.forEach((clean) => clean()),
  };
  return { radio, central: await createCentralOver(line) };
}
