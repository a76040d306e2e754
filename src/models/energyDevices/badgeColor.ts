/*
 * Turns a device state, in Chinese or English, into the background and text colours of its badge
 * by an exact lookup in a table of lowercase words.
 */
import { toText } from '@/lib/text';

export type BadgeColor = { bgColor: string; textColor: string };

const orange = { bgColor: '#4b3a16', textColor: '#fa8c16' };
const blue = { bgColor: '#172554', textColor: '#4da3ff' };
const grey = { bgColor: '#2b2f36', textColor: '#8c8c8c' };
const red = { bgColor: '#4b1f24', textColor: '#FF5A52' };
const green = { bgColor: '#273d1f', textColor: '#52c41a' };
const blank = { bgColor: '#2b2f36', textColor: '#9ca3af' };

const words: [BadgeColor, string[]][] = [
  [blank, ['']],
  [orange, ['充电', '充电中', 'charging']],
  [blue, ['放电', '放电中', 'discharging']],
  [grey, ['离线', 'offline', '未知', 'unknown', '待机', 'standby', '关机', '已关机', '停机', '已停机', 'shutdown', 'stopped', 'off', '未连接', 'disconnected']],
  [red, ['异常', '故障', '有故障', '告警', '有告警', '告警中', 'error', 'fault', 'alarm', 'off-grid', 'island', 'islanded', '离网', '离网运行']],
];

/**
 * Only whole texts match: "CHARGING" is lowered and found as orange, while "charging now" is not
 * and ends up green. An entry with capitals would never be found.
 */
const colors = new Map(words.flatMap(([color, texts]) => texts.map((text) => [text, color] as const)));

/** The colours of a state; whatever names no trouble runs normally. */
export const getDeviceBadgeColor = (status: unknown): BadgeColor => colors.get(toText(status).toLowerCase()) ?? green;
