import { openLine } from '../neighbourhood/line';
import { BluetoothError } from './error';
import { createCentralOver } from './overLine';
import type { Central } from './types';

export * from './error';
export type * from './types';

/** Browsers reach no such devices by themselves: these are the ones that the stand-in service simulates. */
export async function createCentral(): Promise<Central> {
  const line = await openLine().catch((error: Error) => {
    throw new BluetoothError('unavailable', error.message);
  });
  return createCentralOver(line);
}
