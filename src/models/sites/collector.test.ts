/*
 * Covers the way of a collector from a scanned code to the request that adds it: finding the
 * serial, restoring an earlier attempt, refusing an incomplete form and building the request. The
 * translation function is a stub that returns its key, so errors are compared by key.
 */
import type { TFunction } from 'i18next';
import { describe, expect, it } from 'vitest';
import { getCollectorCacheFormValue, getSaveError, normalizeCollectorModel, parseScanSerial, toAddDeviceRequest } from './collector';

const t = ((key: string) => key) as TFunction;
const model = normalizeCollectorModel({ deviceModel: 'wl2', modelName: 'WiFi-Link 2', frontSystemType: '6', factory: 'f15' });

describe('the serial number in a scanned code', () => {
  // A nested record under code is passed over in favour of the plain value V2. Broken JSON is kept
  // as text, while a list holds no serial. In the last case the text lies below six records, one
  // step past the depth limit.
  it.each([
    [' 00123 ', '00123'],
    [4711, '4711'],
    ['{"sn":" 00123 "}', '00123'],
    [{ data: '{"text":"A1"}' }, 'A1'],
    ['{"data":{"serialNo":7}}', '7'],
    ['{"code":{"sn":"x"},"value":"V2"}', 'V2'],
    ['{not json', '{not json'],
    ['["A1"]', ''],
    ['  ', ''],
    [null, ''],
    [true, ''],
    [{ other: 'A1' }, ''],
    [{ data: { data: { data: { data: { data: { data: 'deep' } } } } } }, ''],
  ])('%o holds "%s"', (value, serial) => {
    expect(parseScanSerial(value)).toBe(serial);
  });
});

it('remembers an earlier attempt, also one without a model', () => {
  expect(getCollectorCacheFormValue({ deviceSn: ' 007 ' })).toEqual({ model: null, serial: '007', name: '' });
  expect(getCollectorCacheFormValue(null)).toEqual({ model: null, serial: '', name: '' });
});

// The rows follow the order of the checks. A name of 21 characters is refused and one of 20
// passes.
it.each([
  [{ model: null, serial: '1', name: '' }, '1', 'home.selectCollectorModel'],
  [{ model, serial: ' ', name: '' }, '1', 'home.enterDeviceSerial'],
  [{ model, serial: '1', name: 'x'.repeat(21) }, '1', 'validation.nameMaxLength'],
  [{ model: { ...model!, deviceFactory: '' }, serial: '1', name: '' }, '1', 'home.modelMissingFactoryOrSystemType'],
  [{ model, serial: '1', name: '' }, '', 'home.siteInfoMissingRetry'],
  [{ model, serial: '1', name: 'x'.repeat(20) }, '1', null],
])('refuses what cannot be saved: %#', (form, siteId, error) => {
  expect(getSaveError(form, siteId, t)).toBe(error);
});

it('sends the serial as printed, and a name only when there is one', () => {
  const request = toAddDeviceRequest({ model, serial: ' 00123 ', name: ' ' }, '9');
  expect(request).toEqual({ containerId: '9', deviceModel: 'wl2', deviceModelName: 'WiFi-Link 2', frontSystemType: '6', factory: 'f15', deviceSN: '00123' });
});
