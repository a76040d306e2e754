/*
 * Checks the record built for a panel's controller from its monitor figures, input contacts and
 * brief description, and the request that asks for it. Most cases run composing and transforming
 * together, so they pin the final record and not the step between.
 */
import { describe, expect, it } from 'vitest';
import { composeSmartPanelRoru, toSmartPanelApiRequest, transformSmartPanelRoru } from './controller';

describe('the controller', () => {
  const compose = (monitor: object, contacts: unknown = [], brief: object = {}) =>
    transformSmartPanelRoru(composeSmartPanelRoru({ ...monitor }, contacts, { ...brief }));
  // Looks rows up by key, so these comparisons don't depend on their order.
  const rows = (record: ReturnType<typeof compose>) => Object.fromEntries(record.deviceInfo.map(({ key, value }) => [key, value]));

  // Memory in use is size times rate over 100: 3.9 * 33.3 / 100 = 1.2987, given as 1.3. Texts
  // count as numbers here.
  it.each([
    [16, 37.5, 6],
    ['3.9', '33.3', 1.3],
  ])('uses %s × %s % of its memory', (memSize, memRate, memoryUsed) => {
    expect(compose({ memSize, memRate })).toMatchObject({ memoryUsed, memoryAvailable: true, cpuAvailable: false });
  });

  it('says how it runs', () => {
    // Mode 0 is a real reading, 'manual', and must not be taken for a missing one; the blank case
    // below gives dashes instead.
    expect(rows(compose({ communicationNormal: '1', mode: 0, runStatus: 3 }))).toEqual({
      communicationStatus: 'online',
      runMode: 'manual',
      strategy: 'offGridBackup',
    });
    expect(rows(compose({ communicationNormal: '' }))).toEqual({ communicationStatus: '--', runMode: '--', strategy: '--' });
    expect(compose({ communicationNormal: 2 }).deviceInfo[0]).toMatchObject({ value: 'offline', status: 'offline' });
  });

  it('finds what its panel’s record says, in any spelling', () => {
    // An attribute is found by its English or its Chinese name, whatever the case and underscore,
    // and its value is trimmed.
    const extendAttrs = [
      { type: 'x', value: 1 },
      { englishName: 'Software_Version', value: ' 2.1 ' },
      { chineseName: '操作系统', value: 'Linux' },
    ];
    const record = compose({}, [], { deviceName: 'A', extendAttrs });
    expect(record).toMatchObject({ firmwareVersion: '2.1', operatingSystem: 'Linux' });
    expect(rows(record)).toMatchObject({ gatewayName: 'A', softwareVersion: '2.1' });
  });

  it('numbers inputs without a name', () => {
    // The nameless input takes DI2 from its place in the list. Without a status it is inactive,
    // and statusAvailable tells that apart from an input known to be off.
    expect(compose({}, [{ pointName: 'DI1', status: '1' }, {}]).dryContacts).toEqual([
      { id: 'DI1', nameKey: 'di1', displayName: 'DI1', active: true, statusAvailable: true },
      { id: 'DI2', nameKey: 'di2', displayName: undefined, active: false, statusAvailable: false },
    ]);
  });

  it('is asked only for a known panel', () => {
    expect(toSmartPanelApiRequest({ deviceId: ' 7 ', homeId: 1 })).toEqual({ homeId: '1', smartPanelId: '7' });
    // An id of blanks is empty once trimmed and throws, so no request is built for it.
    expect(() => toSmartPanelApiRequest({ deviceId: ' ', homeId: 1 })).toThrow('requires homeId and deviceId');
  });
});
