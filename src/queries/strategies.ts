import { readNumber, readRecords } from '@/lib/read';
import { toText } from '@/lib/text';
import { toModeOptions, type ModeOption } from '@/models/strategies/slots';
import { requireAccepted, requireDeletion, requireRecord, requireRecords, requireSuccess, ServiceRefusal } from '@/services/answers';
import {
  getCurrStrategyV2,
  getFrontSystemTypeV1,
  getModeDefaultParamV2,
  listModeV2,
  listStrategyScheduleV2,
  listStrategyV2,
  removeScheduleParamV2,
  resetModeDefaultParamV2,
  saveStrategyV2,
  switchStrategyScheduleV2,
  switchStrategyV2,
  type StrategyParam,
  type StrategySaveRequest,
  type StrategyScheduleSlot,
  type VendorStrategy,
} from '@/services/api/strategy';
import { findQuery } from '@/stores/queryClient';
import { askAgain, outdateAnswer, ownKey, putAnswer } from './changes';
import { command } from './command';
import { runStatusKey } from './home';
import { useLiveQuery, type Answer } from './useLiveQuery';

/** Everything about how a site's inverter works begins with this. */
const strategyKey = (siteId: string) => ['strategy', siteId];

const strategiesOf = (siteId: string): Answer<VendorStrategy[]> => ({
  key: [...strategyKey(siteId), 'list'],
  read: async () => requireRecords(await listStrategyV2({ homeId: siteId })),
  holds: 'record',
  everyVisit: true,
  enabled: siteId !== '',
});

/** The work modes of a site, the global one among them. */
export const useStrategies = (siteId: string) => useLiveQuery(strategiesOf(siteId));

/** Asks the service now. */
export const readCurrentStrategy = async (siteId: string) => requireRecord(await getCurrStrategyV2({ homeId: siteId }));

const currentOf = (siteId: string): Answer<VendorStrategy> => ({
  key: [...strategyKey(siteId), 'current'],
  read: () => readCurrentStrategy(siteId),
  holds: 'record',
  everyVisit: true,
  enabled: siteId !== '',
});

/** The strategy that the site's inverter follows now. */
export const useCurrentStrategy = (siteId: string, everyMs?: number) => useLiveQuery({ ...currentOf(siteId), holds: 'record', everyMs });

/** For who must not go on with what it was before. */
export const rereadCurrentStrategy = (siteId: string) => askAgain(currentOf(siteId));

/** Whether the schedule of a strategy is switched on; one that doesn't say so is. */
export const isScheduleOn = (strategy: VendorStrategy) => readNumber(strategy.globalStrategy?.scheduleEnabled) !== 0;

/** Asks the service now. */
export const readIsScheduleOn = async (siteId: string) => isScheduleOn(await readCurrentStrategy(siteId));

const isGlobal = ({ type }: VendorStrategy) => toText(type) === '0';
const isMode = (mode: string) => (strategy: VendorStrategy) => toText(strategy.strategyMode) === mode;

export const switchStrategy = command({
  send: async (siteId: string, strategyMode: string) => requireAccepted(await switchStrategyV2({ homeId: siteId, strategyMode })),
  shows(_done, siteId, mode) {
    const listed = findQuery(ownKey(strategiesOf(siteId).key))?.state.data as VendorStrategy[] | undefined;
    const running = listed?.find(isMode(mode));
    if (running) putAnswer(currentOf(siteId), ({ globalStrategy }) => ({ ...running, isActive: 1, globalStrategy }));
    else outdateAnswer(currentOf(siteId));
    putAnswer(strategiesOf(siteId), (strategies) =>
      strategies.map((strategy) => (isGlobal(strategy) ? strategy : { ...strategy, isActive: isMode(mode)(strategy) ? 1 : 0 })),
    );
  },
  changes: (siteId) => [strategyKey(siteId), runStatusKey(siteId)],
});

export const saveStrategy = command({
  send: async (siteId: string, strategy: Omit<StrategySaveRequest, 'homeId'>) => requireSuccess(await saveStrategyV2({ homeId: siteId, ...strategy })),
  shows(_done, siteId, { type, strategyMode, paramList, cycleDay, scheduleParams }) {
    const mode = toText(strategyMode);
    // The service numbers the slots anew.
    if (type === 2) return putAnswer(scheduleOf(siteId, mode), () => scheduleParams ?? []);
    const change = (strategy: VendorStrategy) => (isMode(mode)(strategy) ? { ...strategy, paramList, ...(cycleDay !== undefined && { cycleDay }) } : strategy);
    putAnswer(strategiesOf(siteId), (strategies) => strategies.map(change));
    putAnswer(currentOf(siteId), change);
  },
  changes: (siteId) => [strategyKey(siteId)],
});

/** Switches a stored schedule on or off. */
export const switchSchedule = command({
  send: async (siteId: string, strategyMode: string, isOn: boolean) =>
    requireSuccess(await switchStrategyScheduleV2({ homeId: siteId, strategyMode, status: isOn ? 1 : 0 })),
  shows(_done, siteId, _mode, isOn) {
    const scheduleEnabled = isOn ? 1 : 0;
    putAnswer(currentOf(siteId), (strategy) => ({ ...strategy, globalStrategy: { ...strategy.globalStrategy, scheduleEnabled } }));
    putAnswer(strategiesOf(siteId), (strategies) => strategies.map((strategy) => (isGlobal(strategy) ? { ...strategy, scheduleEnabled } : strategy)));
  },
  changes: (siteId) => [strategyKey(siteId)],
});

/** Global strategies are 0, work modes 1. */
type Resettable = 0 | 1;

/** Has the service forget what was set for a mode. */
export const resetStrategy = command({
  async send(siteId: string, type: Resettable, strategyMode: string) {
    if (!requireAccepted(await resetModeDefaultParamV2({ homeId: siteId, strategyMode, type }))) throw new ServiceRefusal();
  },
  shows: (_done, siteId) => [strategiesOf(siteId), currentOf(siteId)].forEach(outdateAnswer),
});

export type ModeDefaults = { modeCode: string; modeName: string; params: StrategyParam[] };

/** A mode's own parameters, asked now. */
export async function readModeDefaults(siteId: string, type: Resettable, strategyMode: string): Promise<ModeDefaults> {
  const defaults = requireAccepted(await getModeDefaultParamV2({ homeId: siteId, strategyMode, type }));
  if (!defaults) throw new ServiceRefusal();
  // An answer that names no mode is about the one that was asked for.
  return {
    modeCode: toText(defaults.strategyMode) || strategyMode,
    modeName: toText(defaults.strategyModeName),
    params: readRecords(defaults.params) as StrategyParam[],
  };
}

/** Names the maker of the site's inverter; empty when the service names none. */
export const useFrontSystemType = (siteId: string, enabled = true) =>
  useLiveQuery<string>({
    key: ['frontSystemType', siteId],
    read: async () => {
      const types: unknown = requireRecord(await getFrontSystemTypeV1({ homeId: siteId }));
      return Array.isArray(types) ? toText(types[0]) : '';
    },
    holds: 'record',
    enabled: enabled && siteId !== '',
  });

/** The modes that a time slot can run. */
export const useSlotModes = (siteId: string) =>
  useLiveQuery<ModeOption[]>({
    key: ['slotModes', siteId],
    read: async () => toModeOptions(requireRecords(await listModeV2({ homeId: siteId, type: 2 }))),
    holds: 'record',
    enabled: siteId !== '',
  });

const scheduleOf = (siteId: string, mode: string): Answer<StrategyScheduleSlot[]> => ({
  key: [...strategyKey(siteId), 'schedule', mode],
  read: async () => requireRecords(await listStrategyScheduleV2({ homeId: siteId, strategyMode: mode, type: 2 })),
  holds: 'record',
  everyVisit: true,
  enabled: siteId !== '' && mode !== '',
});

/** The stored time slots of a schedule. */
export const useSchedule = (siteId: string, mode: string) => useLiveQuery(scheduleOf(siteId, mode));

/** Asks the service now; every page follows. */
export async function readSchedule(siteId: string, mode: string) {
  const slots = await scheduleOf(siteId, mode).read(new AbortController().signal);
  putAnswer(scheduleOf(siteId, mode), () => slots);
  return slots;
}

export const removeSlot = command({
  send: async (siteId: string, _mode: string, slotId: number) =>
    requireDeletion(await removeScheduleParamV2({ containerId: siteId, scheduleParamIds: [slotId] })),
  shows: (_done, siteId, mode, slotId) => putAnswer(scheduleOf(siteId, mode), (slots) => slots.filter(({ id }) => Number(id) !== slotId)),
  changes: (siteId) => [strategyKey(siteId)],
});
