import { toText } from '@/lib/text';

/** Widths are estimated from the kinds of characters, so that no text needs to be measured before it is drawn. */
export function estimateTextWidth(text: string, size: number): number {
  let width = 0;
  for (const character of text) width += character.charCodeAt(0) > 255 ? size : 0.6 * size;
  return Math.round(width);
}

/** A day loses its year; times, months and years stay whole. */
function formatTickLabel(given: string): string {
  // A time that the service garbled must not take the chart away.
  const label = toText(given);
  if (label.includes(':')) return label;
  const parts = label.split('-');
  return parts.length === 3 ? parts.slice(1).join('-') : label;
}

export const TICK_SIZE = 10;
const GAP = 6;

export type AxisLabel = { index: number; text: string; x: number };

/** As many labels as fit side by side; the first and the last are always among them. */
export function pickLabels(labels: readonly string[], getX: (index: number) => number): AxisLabel[] {
  const picked: (AxisLabel & { start: number; end: number })[] = [];
  labels.forEach((label, index) => {
    const text = formatTickLabel(label);
    const x = getX(index);
    const half = estimateTextWidth(text, TICK_SIZE) / 2;
    const entry = { index, text, x, start: x - half, end: x + half };
    const isLast = index === labels.length - 1;
    const previous = picked.at(-1);
    const isClear = !previous || entry.start >= previous.end + GAP;
    if (isLast && !isClear && picked.length > 1) picked.pop();
    if (isLast || isClear) picked.push(entry);
  });
  return picked.map(({ index, text, x }) => ({ index, text, x }));
}
