import { chooseName } from '@/i18n/languages';
import { isDeviceEmptyText, toDeviceDisplayText } from '@/lib/displayText';
import { firstText, readRecords } from '@/lib/read';
import { formatYmdHmsFromTs, type Zone } from '@/lib/siteTime';
import { isMissing, toText } from '@/lib/text';
import type { DeviceBrief } from '@/services/api/energyDevice';

/** `field` names the row of a known field; the others carry their own label. */
export type BriefRow = { key: string; field?: string; label: string; value: string; isSerial: boolean };

const fields = [
  ['deviceName', 'deviceName'],
  ['deviceType', 'deviceType'],
  ['deviceModel', 'deviceModel'],
  ['assetNo', 'assetNo'],
  ['factory', 'factory'],
  ['status', 'communicationStatusName'],
] as const;

/** What every device has; the labels are text keys. */
export const getFixedRows = (brief: DeviceBrief): BriefRow[] =>
  fields.map(([field, member]) => ({
    key: field,
    field,
    label: `deviceDetail.${field}`,
    value: toDeviceDisplayText(brief[member]),
    isSerial: field === 'assetNo',
  }));

/** Names such as "ratedPowerKw" as people write them; a unit that is right already stays. */
export const formatAttributeName = (name: string): string =>
  name
    .replace(/([A-Z]+)([A-Z][a-z])/g, '$1 $2')
    .replace(/(?!\bkW)([a-z\d])([A-Z])/g, '$1 $2')
    .replace(/\b(?!kW)[a-z]/g, (letter) => letter.toUpperCase())
    .replace(/\(\s*Kw\s*\)|\bKw\b/g, '(kW)');

/** Thirteen digits are an instant in milliseconds. */
export function formatExtendValue(value: unknown, zone: Zone): string {
  const text = toText(value);
  return /^\d{13}$/.test(text) ? formatYmdHmsFromTs(Number(text), zone) : text || toDeviceDisplayText(null);
}

/** What the service adds for this kind of device. */
export function getExtendRows({ extendAttrs }: DeviceBrief, language: string, zone: Zone): BriefRow[] {
  return readRecords(extendAttrs).flatMap(({ chineseName, englishName, value }, index) => {
    const name = chooseName(language, firstText(chineseName), firstText(englishName));
    if (!firstText(chineseName, englishName) && isMissing(value)) return [];
    const key = firstText(englishName, chineseName, index);
    const isSerial = [key, name].some((text) => text.toLowerCase() === 'sn');
    return [
      {
        key: `${key}-${index}`,
        label: isSerial ? 'SN' : isDeviceEmptyText(name) ? toDeviceDisplayText(name) : formatAttributeName(name),
        value: isSerial ? toDeviceDisplayText(value).toUpperCase() : formatExtendValue(value, zone),
        isSerial,
      },
    ];
  });
}

export function getBriefStatusColor(status: string): string {
  if (/在线|online/i.test(status)) return '#22c55e';
  return /离线|offline/i.test(status) ? '#ef4444' : '#9ca3af';
}
