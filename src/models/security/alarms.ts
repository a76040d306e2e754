import { isRecord, readNumber } from '@/lib/read';
import { formatNowKey, shiftDayKey, toStartEnd, type TimeRange, type Zone } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import type { Id } from '@/services/api/calls';
import { getPageItems } from './answers';

/** One alarm of the site's protection. */
export type SecurityAlarmEvent = {
  alarmId?: Id | null;
  containerId?: Id | null;
  /** "entrance", "video", "fire" or "electrical". */
  categoryCode?: string | null;
  alarmType?: string | null;
  strAlarmTypeName?: string | null;
  alarmLevel?: Id | null;
  /** Read it with `parseAlarmMedia`: it may carry pictures, videos and secrets. */
  alarmDesc?: string | null;
  deviceId?: Id | null;
  deviceName?: string | null;
  deviceTypeId?: Id | null;
  deviceTypeName?: string | null;
  startTime?: Id | null;
  startTimeShow?: string | null;
};

/** How often the topic pages load again. */
export const SECURITY_TOPIC_REFRESH_MS = 60_000;

/** The year until today, in the days of the site. */
export function getSecurityAlarmRange(timeZone?: Zone): TimeRange {
  const today = formatNowKey('day', timeZone);
  return toStartEnd('day', shiftDayKey(today, -365), today, timeZone);
}

type AlarmPageSlice = { items: SecurityAlarmEvent[]; pageNum: number; hasMore: boolean };

export function getAlarmPageSlice(data: unknown, askedPage: number, askedSize: number): AlarmPageSlice {
  const items = getPageItems<SecurityAlarmEvent>(data);
  const page = isRecord(data) ? data : {};
  const pageNum = readNumber(page.pageNum) ?? askedPage;
  const pageSize = Math.max(1, readNumber(page.pageSize) ?? askedSize);
  const pages = readNumber(page.pages) ?? 0;
  const total = readNumber(page.total) ?? 0;
  const hasMore = pages > 0 ? pageNum < pages : total > 0 ? pageNum * pageSize < total : items.length >= pageSize;
  return { items, pageNum, hasMore };
}

/** The page that tells of an alarm: its own, or the alarm center for one without an id. */
export const openAlarmItem = ({ alarmId }: SecurityAlarmEvent) => (alarmId ? (`/page/alarms/${encodeURIComponent(alarmId)}` as const) : '/page/alarms');

function splitShownTime({ startTimeShow }: SecurityAlarmEvent): { day: string; time: string } | null {
  const match = /^(\S+)\s+(.+)$/s.exec(toText(startTimeShow));
  return match && { day: match[1]!, time: match[2]! };
}

export const getAlarmDateKey = (alarm: SecurityAlarmEvent) => splitShownTime(alarm)?.day ?? null;

export const getAlarmTimeText = (alarm: SecurityAlarmEvent) => splitShownTime(alarm)?.time ?? '--:--:--';
