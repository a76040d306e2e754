/*
 * Checks which advertised UUIDs and names mark a charger, each row changing only the fields it
 * names in an otherwise empty advertisement.
 */
import { expect, it } from 'vitest';
import { isChargerAdvertisement } from './advertisement';

const nothing = {
  id: '1',
  name: null,
  localName: null,
  rssi: -50,
  serviceUuids: [],
  solicitedServiceUuids: [],
  overflowServiceUuids: [],
  serviceDataUuids: [],
};

// Reversed by bytes, `fb34…02a0` starts with `a002`; the short `02a0` is not reversed, as only 32
// digits are. A local name goes before `name`, so "Lamp" hides a fitting one.
it.each([
  [{ serviceUuids: ['180a', 'A002'] }, true],
  [{ solicitedServiceUuids: ['a0020000-0000-1000-8000-00805f9b34fb'] }, true],
  [{ serviceDataUuids: ['fb349b5f-8000-0080-0010-0000000002a0'] }, true],
  [{ overflowServiceUuids: ['02a0'] }, false],
  // As Android reports it: only the name helps.
  [{ serviceUuids: ['0000a002-0000-1000-8000-00805f9b34fb'] }, false],
  [{ serviceUuids: ['0000a002-0000-1000-8000-00805f9b34fb'], localName: ' ZOZ1.1-0042' }, true],
  [{ name: 'zoz1.1-1' }, true],
  [{ name: 'ZOZ1.1-1', localName: 'Lamp' }, false],
])('%o: %o', (found, expected) => expect(isChargerAdvertisement({ ...nothing, ...found })).toBe(expected));
