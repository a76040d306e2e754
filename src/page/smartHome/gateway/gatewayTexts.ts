import { isEmpty, type Loose } from '@/lib/read';
import { EMPTY_TEXT } from '@/models/smartHome/actionItems';
import { displayText } from '@/models/smartHome/records';

/** Whether a gateway can be reached, as a smart-home text; an unknown word stays, and nothing said is empty. */
export function normalizeCommunicationStatusLabel(status: unknown, name: unknown): string {
  const code = displayText(status);
  if (code === '1' || code === '0') return code === '1' ? '在线' : '离线';
  const word = displayText(name);
  return { online: '在线', offline: '离线' }[word.toLowerCase()] ?? word;
}

/** What a point shows: zero is a value, too. */
export function getPointValue({ value, configUnit, unit }: Loose): string {
  if (isEmpty(value)) return EMPTY_TEXT;
  return [String(value), displayText(configUnit) || displayText(unit)].filter(Boolean).join(' ');
}
