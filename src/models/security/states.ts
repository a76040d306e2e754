/*
 * Reduces the loose statuses of the service to the few states that are shown, for a device, for
 * the protection systems and for the arming of a site. Devices go through ordered checks where the
 * first match wins, systems go through getProtection, and arming is looked up in a table of words.
 * Numbers and words are both accepted, as text is made of them first.
 */
import { toCount } from '@/lib/read';
import { toText } from '@/lib/text';
import type { HomeSecurityStatus } from '@/services/api/home';
import type { SceneDefenseStatus } from '@/services/api/security';
import { getProtection } from './protection';
import { SECURITY_ALARM_COLOR, protectionColors } from './alarmColors';

/**
 * Each entry is searched for inside the lowercased status, so entries must be lower case
 * themselves.
 */
const alarmWords = ['1', 'alarm', 'alert', 'warning', 'warn', 'fault', '告警', '报警', '异常', '故障'];

export function isAlarmStatus(status: unknown): boolean {
  const text = toText(status).toLowerCase();
  return alarmWords.some((word) => text.includes(word));
}

type DeviceStateKey = 'offline' | 'alarm' | 'fault' | 'normal';

type DeviceStateSource = {
  communicationStatus?: unknown;
  /** 0 is a fault, 1 is none. */
  faultStatus?: unknown;
  alarmStatus?: unknown;
  normalText: string;
  alarmText: string;
  offlineText: string;
  faultText: string;
};

/** What is most wrong with a device. */
export function resolveDeviceState(source: DeviceStateSource): { key: DeviceStateKey; text: string; color: string } {
  // A status that is null counts as 0, a missing one does not.
  if (Number(source.communicationStatus) === 0) return { key: 'offline', text: source.offlineText, color: protectionColors.unknown };
  // Comes before the fault check, so a device with both shows the alarm.
  if (isAlarmStatus(source.alarmStatus)) return { key: 'alarm', text: source.alarmText, color: SECURITY_ALARM_COLOR };
  // A missing faultStatus becomes NaN, which is not 0, and the device goes on to normal.
  if (Number(source.faultStatus) === 0) return { key: 'fault', text: source.faultText, color: protectionColors.warning };
  return { key: 'normal', text: source.normalText, color: protectionColors.safe };
}

const systems = ['video', 'entrance', 'fire', 'electrical'] as const;

export type SecuritySystemKey = (typeof systems)[number];
export type SecuritySystemState = 'normal' | 'alarm' | 'noDevice' | 'unknown';
export type SecuritySystemStatus = { key: SecuritySystemKey; state: SecuritySystemState; alarmCount: number };

export function buildSecuritySystemStatuses(status: HomeSecurityStatus | null): SecuritySystemStatus[] {
  return systems.map((key) => {
    const { state } = getProtection(status, key);
    // SecuritySystemState has no offline, so it is folded into unknown. The count is read anew
    // with toCount, which gives 3 for '3.7' and 0 for -2.
    return { key, state: state === 'offline' ? 'unknown' : state, alarmCount: toCount(status?.[`${key}AlarmCount`]) };
  });
}

export const getSecuritySummary = (statuses: readonly SecuritySystemStatus[]) => ({ alarm: statuses.some(({ state }) => state === 'alarm') });

type DefenseState = 'armed' | 'disarmed' | 'executing';

/**
 * Codes and names share one table, as both are read by the same lookup. The whole word must match,
 * so 'unset' is not taken for 'set'.
 */
const defenseWords = new Map<string, DefenseState>([
  ...['set', 'armed', '1', '已布防', '布防'].map((word) => [word, 'armed'] as const),
  ...['unset', 'disarmed', '0', '已撤防', '撤防', '未布防'].map((word) => [word, 'disarmed'] as const),
  ...['executing', '布防中', '撤防中', '执行中'].map((word) => [word, 'executing'] as const),
]);

const readDefenseWord = (value: unknown) => defenseWords.get(toText(value).toLowerCase());

/** Whether the site is armed; null while the service does not tell. Either word can say that it is still at it. */
export function getDefenseState(status: SceneDefenseStatus | null | undefined): DefenseState | null {
  const [state, name] = [readDefenseWord(status?.defenseStatus), readDefenseWord(status?.defenseStatusName)];
  // Status '0' with the name 已布防 gives disarmed, because the status goes first; with the name 执行中
  // it gives executing.
  return name === 'executing' ? name : (state ?? name ?? null);
}
