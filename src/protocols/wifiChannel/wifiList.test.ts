/*
 * Hands the list parser texts in Base64, as a device's value arrives, and compares the networks
 * and the reason it gives. The cases run from whole lists and answers through refusals to texts
 * cut off midway.
 */
import { beforeAll, expect, it, vi } from 'vitest';
import { parseWifiPayloadFromBase64 } from './wifiList';

// The parser warns whenever it has to salvage a cut list.
beforeAll(() => void vi.spyOn(console, 'warn').mockImplementation(() => {}));

const toValue = (text: string) => Buffer.from(text).toString('base64');
const network = (ssid: string, signal = '', security = '') => ({ ssid, signal, security });
const home = '{"ssid":"Home","signal":-48,"security":"WPA2"}';
const found = network('Home', '-48', 'WPA2');
const partial = 'wifi_list_truncated_partial';

// Objects without a name are dropped from a list, while a null or a mix of names and objects
// spoils all of it. NULs in front are stripped, but those behind make the JSON invalid, so even a
// whole list is salvaged and called partial. A cut answer counts as found despite its "fail",
// since salvaging looks at the array alone. Cut lists of bare names yield nothing, because only
// complete objects are salvaged.
it.each([
  ['names alone', '["Home","Office"]', { ok: true, ssids: [network('Home'), network('Office')] }],
  ['networks', `[${home},{"rssi":-3},[]]`, { ok: true, ssids: [found] }],
  ['one name in three spellings', '[{"ssid":" Home "},{"ssid":"HOME","signal":-1},{"ssid":"home"},{"ssid":" "}]', { ok: true, ssids: [network('Home')] }],
  ['an object with a list', `{"ssids":[${home}]}`, { ok: true, ssids: [found] }],
  ['an answer', `{"cmd":"getWifiRespond","result":"ok","ssids":[${home}],"reason":"cached"}`, { ok: true, ssids: [found], reason: 'cached' }],
  ['an answer without a list', '{"cmd":"getWifiRespond","result":"ok","ssids":null}', { ok: true, ssids: [] }],
  ['a refusal with a reason', '{"cmd":"getWifiRespond","result":"fail","reason":"busy"}', { ok: false, ssids: [], reason: 'busy' }],
  ['a refusal without one', '{"cmd":"getWifiRespond","result":"denied"}', { ok: false, ssids: [], reason: 'denied' }],
  ['a refusal without anything', '{"cmd":"getWifiRespond"}', { ok: false, ssids: [], reason: 'fail' }],
  ['marks and blanks around the text', `\uFEFF \0\0 ["Home"]\n`, { ok: true, ssids: [network('Home')] }],
  ['nothing but marks', '\uFEFF \0 ', { ok: false, ssids: [], reason: 'read_empty' }],
  ['a whole list with NULs behind it', `[${home}]\0\0`, { ok: true, ssids: [found], reason: partial }],
  ['a list that ends within its third network', `[${home}, {"ssid":"A"},{"ssid":"B`, { ok: true, ssids: [found, network('A')], reason: partial }],
  ['a cut answer', `{"cmd":"getWifiRespond","result":"fail","ssids":[${home},{"ss`, { ok: true, ssids: [found], reason: partial }],
  ['names that look like the end', '[{"ssid":"a}]\\"{"},{"ssid":"b', { ok: true, ssids: [network('a}]"{')], reason: partial }],
  ...['[]', '["Home",{"ssid":"A"}]', '[null]', '[{"ssid":"Ho', '["Home","Of', '"Home"', '7', 'null', '{"networks":[]}'].map(
    (text) => [`no list: ${text}`, text, { ok: false, ssids: [], reason: 'read_parse_failed' }] as const,
  ),
] as [string, string, object][])('reads %s', (_what, text, result) => expect(parseWifiPayloadFromBase64(toValue(text))).toEqual(result));

it.each([
  ['', 'read_empty'],
  [null, 'read_empty'],
  ['*not Base64*', 'read_parse_failed'],
])('reads %o as %s', (value, reason) => expect(parseWifiPayloadFromBase64(value)).toEqual({ ok: false, ssids: [], reason }));

it('lives with letters that the link has cut', () => {
  const bytes = Buffer.from(`[${home},{"ssid":"网`);
  // Drops the last of the three bytes of "网". The broken letter lies in the unfinished second
  // object, so the first network must still come through.
  expect(parseWifiPayloadFromBase64(bytes.subarray(0, -1).toString('base64'))).toMatchObject({ ok: true, ssids: [found] });
});
