import { SELF_USE, type ModeOption, type ScheduleSlotDraft } from '@/models/strategies/slots';
import { DAY_MINUTES } from '@/models/strategies/slotTimes';

/** A piece of the day's bar: so many minutes of one mode. */
type PreviewSegment = { mode: string; span: number; color: string };

const palette = ['#2D8CFF', '#0ca65d', '#b91bff', '#CE5201', '#A56BFF', '#38BDF8', '#e4a300'];

/** The modes of a day's cycle: self-use comes first and stands for every minute without a slot. */
export const buildModeOptionsWithDefault = (modes: ModeOption[], selfUseName: string): ModeOption[] => [
  { code: SELF_USE, name: selfUseName, params: [] },
  ...modes.filter(({ code }) => code !== '' && code !== SELF_USE),
];

/** A mode has one colour everywhere on the page. */
export const getModeColor = (modes: ModeOption[], code: string): string =>
  palette[
    Math.max(
      0,
      modes.findIndex((mode) => mode.code === code),
    ) % palette.length
  ]!;

/** The day from 0 to 24, slot after slot, with self-use between them. */
export function buildPreviewSegments(slots: ScheduleSlotDraft[], modes: ModeOption[]): PreviewSegment[] {
  const segments: PreviewSegment[] = [];
  const add = (mode: string, span: number) => segments.push({ mode, span, color: getModeColor(modes, mode) });
  let reached = 0;
  const covering = slots.filter(({ start, end }) => end > start).sort((a, b) => a.start - b.start);
  for (const { modeCode, start, end } of covering) {
    if (start > reached) add(SELF_USE, start - reached);
    add(modeCode, end - start);
    reached = end;
  }
  if (reached < DAY_MINUTES) add(SELF_USE, DAY_MINUTES - reached);
  return segments;
}
