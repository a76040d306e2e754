/*
 * Checks both directions of a site's join code: the exact text that is written, and what is read
 * back from a scan, including scans that nobody can join with.
 */
import { describe, expect, it } from 'vitest';
import { buildSiteJoinCode, readSiteJoinCode } from './joinCode';

describe('the join code of a site', () => {
  // The id comes from containerId, then homeId, then the site's own '1001'. A missing time stamp
  // leaves no member in the text, and the order of members counts because whole strings are
  // compared.
  it.each([
    [
      { containerId: 7, validCode: 'v1', qrCodeGenerateTimeStamp: 1722902400000 },
      '{"containerId":"7","validCode":"v1","qrCodeGenerateTimeStamp":1722902400000,"familyName":"海港之家"}',
    ],
    [{ homeId: 8, validCode: 'v2' }, '{"containerId":"8","validCode":"v2","familyName":"海港之家"}'],
    [{ validCode: 'v3', qrCodeGenerateTimeStamp: '99' }, '{"containerId":"1001","validCode":"v3","qrCodeGenerateTimeStamp":"99","familyName":"海港之家"}'],
    [{ containerId: 7 }, null],
    [undefined, null],
  ])('writes %j', (info, text) => {
    expect(buildSiteJoinCode(info, '1001', '海港之家')).toBe(text);
  });

  // A bare number is valid JSON and thus 'incomplete', while a link fails to parse and is
  // 'unreadable'. A text wrapped in a record is parsed a second time.
  it.each([
    ['{"containerId":7,"validCode":"v","qrCodeGenerateTimeStamp":5}', { containerId: '7', validCode: 'v', qrCodeGenerateTimeStamp: 5, familyName: '' }],
    ['{"text":"{\\"containerId\\":\\"7\\",\\"validCode\\":\\"v\\",\\"familyName\\":\\"A\\"}"}', { containerId: '7', validCode: 'v', familyName: 'A' }],
    ['{"containerId":"7"}', 'incomplete'],
    ['{"validCode":"v"}', 'incomplete'],
    ['9310072011691', 'incomplete'],
    ['null', 'incomplete'],
    ['https://example.com', 'unreadable'],
    ['{"text":"SN-1"}', 'unreadable'],
    ['', 'unreadable'],
  ])('reads %s', (scanned, result) => {
    expect(readSiteJoinCode(scanned)).toEqual(result);
  });
});
