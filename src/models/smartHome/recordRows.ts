import { firstText, isRecord, readNumber, readRecords, type Loose } from '@/lib/read';
import type { Zone } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import { normalizeSensorHistoryRecords, resolveRecordDateTime } from './histories';
import { inferSmartHomeRecordTone, type SmartHomeRecordTone } from './records';

/** The records of a device: what its points showed, what it was told, what was wrong. */
export type RecordTab = 'history' | 'operation' | 'alarm';

/** One line of a device's records. */
export type RecordRowItem = {
  /** Tells the record from others also when it is read again; empty when nothing does. */
  id: string;
  /** "YYYY-MM-DD", or empty. */
  date: string;
  time: string;
  value: string;
  /** The value is a key of the smart-home texts. */
  translateValue?: boolean;
  valueCode?: string;
  errorMessage?: string;
  tone: SmartHomeRecordTone;
  /** Colours the dot before the time, in place of the tone. */
  indicatorTone?: SmartHomeRecordTone;
};

/** The colour of the dot that marks what was active or wrong; others have none. */
export const getIndicatorTone = ({ indicatorTone, valueCode, tone }: RecordRowItem) => indicatorTone ?? (valueCode === '1' || tone === 'danger' ? tone : null);

export const RECORD_PAGE_SIZE = 10;

/** The records of a page, which may come as a bare list, and whether more follow. */
export function normalizePagedData(data: unknown, pageNum: number): { list: Loose[]; hasMore: boolean } {
  const page = isRecord(data) ? data : {};
  const list = readRecords(Array.isArray(data) ? data : page.list);
  const readCount = (value: unknown) => (value === null || value === '' ? 0 : readNumber(value));
  const total = readCount(page.total);
  const told = readCount(page.pages);
  const pages = told !== undefined && told > 0 ? told : total !== undefined && total >= 0 ? Math.max(1, Math.ceil(total / RECORD_PAGE_SIZE)) : null;
  return { list, hasMore: pages === null ? list.length >= RECORD_PAGE_SIZE : pageNum < pages };
}

const joinRecordKey = (...fields: unknown[]) => fields.map(toText).filter(Boolean).join('|');

export function buildAlarmRecord(alarm: Loose, zone?: Zone): RecordRowItem {
  const { alarmId, alarmDesc, pointName, alarmType, startTime, startTimeStr, lastAlarmTimeStr, lastRegressTime, lastRegressTimeStr } = alarm;
  const value = firstText(alarmDesc, pointName, alarmType);
  return {
    id: toText(alarmId) || joinRecordKey(startTime, startTimeStr, lastAlarmTimeStr, lastRegressTime, lastRegressTimeStr, alarmDesc, pointName),
    ...resolveRecordDateTime(lastAlarmTimeStr, undefined, zone),
    value: value || '告警',
    translateValue: !value,
    tone: 'danger',
  };
}

export function buildOperationRecord(command: Loose, zone?: Zone): RecordRowItem {
  const { controlTime, startTime, controlTimeStr, startTimeStr, controlValue, controlMeaning, bizType, errorMsg } = command;
  const value = firstText(controlMeaning, controlValue, bizType);
  return {
    id: joinRecordKey(controlTime, startTime, controlTimeStr, startTimeStr, controlValue, controlMeaning, bizType, errorMsg),
    ...resolveRecordDateTime(controlTimeStr ?? startTimeStr, controlTime ?? startTime, zone),
    value: value || '-',
    valueCode: toText(controlValue),
    errorMessage: toText(errorMsg),
    tone: inferSmartHomeRecordTone(value || '-'),
  };
}

const buildRows: Record<RecordTab, (records: Loose[], zone?: Zone) => RecordRowItem[]> = {
  history: normalizeSensorHistoryRecords,
  operation: (records, zone) => records.map((record) => buildOperationRecord(record, zone)),
  alarm: (records, zone) => records.map((record) => buildAlarmRecord(record, zone)),
};

export function readRecordPage(tab: RecordTab, data: unknown, pageNum: number, zone?: Zone) {
  const { list, hasMore } = normalizePagedData(data, pageNum);
  return { items: buildRows[tab](list, zone), hasMore };
}

const weekdays = ['星期日', '星期一', '星期二', '星期三', '星期四', '星期五', '星期六'] as const;

/** The weekday of a "YYYY-MM-DD", as a key of the smart-home texts. */
export function getWeekday(date: string): (typeof weekdays)[number] | null {
  const day = new Date(`${date}T00:00:00Z`).getUTCDay();
  return weekdays[day] ?? null;
}
