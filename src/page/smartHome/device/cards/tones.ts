import { inferSmartHomeRecordTone, type SmartHomeRecordTone } from '@/models/smartHome/records';

/** How values and records are coloured by what they tell. */
const metricColors: Record<SmartHomeRecordTone, string> = { danger: '#ff4d4f', muted: '#9ca3af', accent: '#16C7FF', plain: '#F4F6FA', normal: '#24c56f' };
const recordColors: Record<SmartHomeRecordTone, string> = { danger: '#FF3B3B', muted: '#9BA3AF', accent: '#16C7FF', plain: '#F4F6FA', normal: '#28D879' };

export const metricToneColor = (tone: SmartHomeRecordTone) => metricColors[tone];
export const toneColor = (tone: SmartHomeRecordTone) => recordColors[tone];

/** A plain "normal" leaves the colour to the value's own words: 85% is no praise. */
export const metricValueColor = (value: string, tone?: SmartHomeRecordTone, tonePriority = false) =>
  metricToneColor(tone && (tonePriority || tone !== 'normal') ? tone : inferSmartHomeRecordTone(value));
