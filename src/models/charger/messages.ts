import { firstText, isRecord, readRecords, toCount } from '@/lib/read';
import { formatYmdHmsFromTs, type Zone } from '@/lib/siteTime';
import { isMissing, toText } from '@/lib/text';
import { readAlarmText } from '../alarms/alarms';

/** In the order of the numbers that the service takes for them. */
export const CHARGING_PILE_MESSAGE_GROUPS = ['all', 'charging', 'communication', 'operation'] as const;
export type ChargingPileMessageGroup = (typeof CHARGING_PILE_MESSAGE_GROUPS)[number];

export const getChargingPileMessageTabType = (group: ChargingPileMessageGroup) => CHARGING_PILE_MESSAGE_GROUPS.indexOf(group);

type ChargingPileMessageVisualType = 'charging' | 'communication' | 'operation' | 'alarm';

export const CHARGER_MESSAGE_LOOKS = {
  charging: { icon: 'lightning-bolt', color: '#4da3ff', backgroundColor: '#203047' },
  communication: { icon: 'wifi', color: '#FF9F0A', backgroundColor: '#3a2b18' },
  operation: { icon: 'tools', color: '#AF52DE', backgroundColor: '#34203d' },
  alarm: { icon: 'alert', color: '#FF5A52', backgroundColor: '#3b2020' },
} as const satisfies Record<ChargingPileMessageVisualType, object>;

export type ChargingPileMessage = {
  key: string;
  msgServiceBusinessId: string;
  title: string;
  body: string;
  timeText: string;
  unread: boolean;
  visualType: ChargingPileMessageVisualType;
  timestamp: number;
};

function resolveMessageVisualType(category: unknown, eventType: unknown, severity: unknown, group: ChargingPileMessageGroup): ChargingPileMessageVisualType {
  const topic = toText(category).toLowerCase();
  const event = toText(eventType).toUpperCase();
  if (topic.includes('充电') || topic.includes('charging') || event.startsWith('CHARGE_')) return 'charging';
  if (topic.includes('通讯') || topic.includes('communication') || event === 'OFFLINE') return 'communication';
  if (topic.includes('运维') || topic.includes('operation')) return 'operation';
  if (['CRITICAL', 'MAJOR'].includes(toText(severity).toUpperCase())) return 'alarm';
  return group === 'all' ? 'operation' : group;
}

export function transformChargingPileMessages(list: unknown, timeZone?: Zone, group: ChargingPileMessageGroup = 'all'): ChargingPileMessage[] {
  return readRecords(list).map((entry, index) => {
    const timestamp = toCount(entry.occurTime);
    return {
      key: firstText(entry.id, entry.msgServiceBusinessId) || `${timestamp}-${index}`,
      msgServiceBusinessId: toText(entry.msgServiceBusinessId),
      title: firstText(entry.eventTypeI18n, entry.eventTypeName, entry.eventType, entry.categoryName) || '--',
      body: firstText(entry.summaryI18n, entry.summary) || '--',
      timeText: toText(entry.occurTimeStr) || (timestamp > 0 ? formatYmdHmsFromTs(timestamp, timeZone) : '--'),
      unread: !isMissing(entry.readStatus) && Number(entry.readStatus) === 0,
      visualType: resolveMessageVisualType(entry.categoryName, entry.eventType, entry.severity, group),
      timestamp,
    };
  });
}

export type ChargingPileMessagePageMeta = { pageNum: number; pageSize: number; pages: number; total: number };

export function transformChargingPileMessagePageMeta(data: unknown, fallbackPage = 1, fallbackSize = 10): ChargingPileMessagePageMeta {
  const page = isRecord(data) ? data : {};
  const pageSize = toCount(page.pageSize) || fallbackSize;
  const total = toCount(page.total);
  return { pageNum: toCount(page.pageNum) || fallbackPage, pageSize, pages: toCount(page.pages) || Math.ceil(total / Math.max(1, pageSize)), total };
}

export const getChargingPileUnreadCount = (data: { totalUnreadCount?: unknown } | null | undefined) => toCount(data?.totalUnreadCount);

/** When the latest alarm came and what it says; null without one. */
export const getLatestChargingPileAlarmMessage = (data: { lastAlarmTimeStr?: unknown; alarmDesc?: unknown } | null | undefined) =>
  [toText(data?.lastAlarmTimeStr), readAlarmText(data?.alarmDesc)].filter(Boolean).join('   ') || null;
