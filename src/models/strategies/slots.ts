import { readRecords } from '@/lib/read';
import { toText } from '@/lib/text';
import type { StrategyMode, StrategyParam, StrategyScheduleSlot } from '@/services/api/strategy';
import { mergeModeParams } from './params';
import { DAY_MINUTES, normalizeBackendTimeToMinutes } from './slotTimes';
import type { Vendor } from './vendors';

/** The mode that runs in every minute without a slot. */
export const SELF_USE = 'selfUse';

/** One time slot as a schedule's page holds it. */
export type ScheduleSlotDraft = {
  /** The service's id, or one that begins with `LOCAL`. */
  id: string;
  modeCode: string;
  modeName: string;
  /** Minutes of the day. */
  start: number;
  end: number;
  paramList: StrategyParam[];
};

/** A mode that a slot can run, with the parameters that belong to it. */
export type ModeOption = { code: string; name: string; params: StrategyParam[] };

const LOCAL = 'local-';
let added = 0;

/** Two slots added in one millisecond are two slots. */
const createSlotId = () => `${LOCAL}${Date.now()}-${++added}`;

/** The number under which the service knows the slot; null for one that it has not stored or not numbered. */
export function getStoredId({ id }: Pick<ScheduleSlotDraft, 'id'>): number | null {
  const number = id === '' ? NaN : Number(id);
  return Number.isFinite(number) ? number : null;
}

export const isStored = ({ id }: Pick<ScheduleSlotDraft, 'id'>) => !id.startsWith(LOCAL);

const readParams = (params: unknown) => readRecords(params) as StrategyParam[];

export function toModeOptions(modes: StrategyMode[]): ModeOption[] {
  return modes.map(({ strategyMode, strategyModeName, params }) => {
    const code = toText(strategyMode);
    return { code, name: toText(strategyModeName) || code || '-', params: readParams(params) };
  });
}

const templateOf = (modes: ModeOption[], code: string) => modes.find((mode) => mode.code === code)?.params ?? [];

/** HYX tells and takes seconds. One time beyond the day gives away that a whole list is in seconds. */
function toMinutesOf(slots: StrategyScheduleSlot[], vendor: Vendor) {
  const areSeconds = vendor === 'HYX' && slots.some(({ startTime, endTime }) => Number(startTime) > DAY_MINUTES || Number(endTime) > DAY_MINUTES);
  return (time: unknown) => normalizeBackendTimeToMinutes(areSeconds ? Number(time) / 60 : time);
}

/** The stored slots of a schedule, as its page edits them. */
export function readSlots(slots: StrategyScheduleSlot[], vendor: Vendor, modes: ModeOption[]): ScheduleSlotDraft[] {
  const minutesOf = toMinutesOf(slots, vendor);
  return slots.map((slot, index) => {
    const code = toText(slot.strategyMode) || (vendor === 'HYX' ? SELF_USE : '');
    const held = readParams(slot.paramList);
    return {
      id: toText(slot.id) || `unnumbered-${index}`,
      modeCode: code,
      modeName: toText(slot.strategyModeName) || modes.find((mode) => mode.code === code)?.name || code || '-',
      start: minutesOf(slot.startTime),
      end: minutesOf(slot.endTime),
      paramList: vendor === 'Ginlong' ? mergeModeParams(templateOf(modes, code), held) : held,
    };
  });
}

/** The slots as they are saved; the service replaces the whole schedule by them. */
export function toScheduleParams(slots: ScheduleSlotDraft[], vendor: Vendor): Omit<StrategyScheduleSlot, 'id'>[] {
  const unit = vendor === 'HYX' ? 60 : 1;
  return slots.map(({ modeCode, modeName, start, end, paramList }) => ({
    strategyMode: modeCode,
    strategyModeName: modeName,
    startTime: start * unit,
    endTime: end * unit,
    paramList: vendor === 'HYX' ? [] : paramList,
  }));
}

/** The slot takes another mode; what both modes have in common keeps its value. */
export const withMode = (slot: ScheduleSlotDraft, { code, name, params }: ModeOption): ScheduleSlotDraft => ({
  ...slot,
  modeCode: code,
  modeName: name,
  paramList: mergeModeParams(params, slot.paramList),
});

export function createSlot({ code, name, params }: ModeOption, start = 0, end = 360): ScheduleSlotDraft {
  return { id: createSlotId(), modeCode: code || SELF_USE, modeName: name || code, start, end, paramList: mergeModeParams(params) };
}

/** Where a new slot of a day's cycle goes: two hours after the latest one, as far as the day has room. */
export function findFreeTime(slots: ScheduleSlotDraft[]): [start: number, end: number] {
  const latest = [...slots].sort((a, b) => a.start - b.start).at(-1);
  const start = Math.min(latest?.end ?? 0, DAY_MINUTES - 120);
  return [start, Math.min(start + 120, DAY_MINUTES)];
}
