import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { firstText, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';

/** Whether a gateway can be reached, as a smart-home text; an unknown word stays, and nothing said is empty. */
export function normalizeCommunicationStatusLabel(status: unknown, name: unknown): string {
  const code = toText(status);
  if (code === '1' || code === '0') return code === '1' ? '在线' : '离线';
  const word = toText(name);
  return { online: '在线', offline: '离线' }[word.toLowerCase()] ?? word;
}

/** What a point shows: zero is a value, too. */
export function getPointValue({ value, configUnit, unit }: Loose): string {
  const text = toText(value);
  return text ? [text, firstText(configUnit, unit)].filter(Boolean).join(' ') : DEVICE_EMPTY_TEXT;
}
