import { readNumber } from '@/lib/read';
import { toText } from '@/lib/text';
import { toModeOptions, type ModeOption } from '@/models/strategies/slots';
import { requireRecord, requireRecords } from '@/services/answers';
import {
  getCurrStrategyV2,
  getFrontSystemTypeV1,
  listModeV2,
  listStrategyScheduleV2,
  listStrategyV2,
  type StrategyScheduleSlot,
  type VendorStrategy,
} from '@/services/api/strategy';
import { queryClient } from '@/stores/queryClient';
import { useLiveQuery } from './useLiveQuery';

/** Everything about how a site's inverter works begins with this. */
export const strategyKey = (siteId: string) => ['strategy', siteId];
const listKey = (siteId: string) => [...strategyKey(siteId), 'list'];
const currentKey = (siteId: string) => [...strategyKey(siteId), 'current'];
const scheduleKey = (siteId: string, mode: string) => [...strategyKey(siteId), 'schedule', mode];

/** The work modes of a site, the global one among them. */
export const useStrategies = (siteId: string) =>
  useLiveQuery<VendorStrategy[]>({
    key: listKey(siteId),
    read: async () => requireRecords(await listStrategyV2({ homeId: siteId })),
    everyVisit: true,
    enabled: siteId !== '',
  });

const readCurrentStrategy = async (siteId: string) => requireRecord(await getCurrStrategyV2({ homeId: siteId }));

/** The strategy that the site's inverter follows now. */
export const useCurrentStrategy = (siteId: string, everyMs?: number) =>
  useLiveQuery<VendorStrategy>({
    key: currentKey(siteId),
    read: () => readCurrentStrategy(siteId),
    everyMs,
    everyVisit: true,
    enabled: siteId !== '',
  });

/** Shows what was saved before the running strategy has been read again. */
export function setCurrentStrategy(siteId: string, saved: Partial<VendorStrategy>) {
  queryClient.setQueriesData<VendorStrategy>({ queryKey: currentKey(siteId) }, (strategy) => strategy && { ...strategy, ...saved });
}

function changeListed(siteId: string, change: (strategy: VendorStrategy) => VendorStrategy) {
  queryClient.setQueriesData<VendorStrategy[]>({ queryKey: listKey(siteId) }, (strategies) => strategies?.map(change));
}

const isGlobal = ({ type }: VendorStrategy) => toText(type) === '0';

// What the service has accepted shows before it has been read again: pages that open meanwhile would save the former state back.

/** The running mode is also read by itself. */
export function setSavedStrategy(siteId: string, mode: string, saved: Partial<VendorStrategy>) {
  const change = (strategy: VendorStrategy) => (toText(strategy.strategyMode) === mode ? { ...strategy, ...saved } : strategy);
  changeListed(siteId, change);
  queryClient.setQueriesData<VendorStrategy>({ queryKey: currentKey(siteId) }, (strategy) => strategy && change(strategy));
}

export function setRunningStrategy(siteId: string, running: VendorStrategy) {
  const mode = toText(running.strategyMode);
  queryClient.setQueriesData<VendorStrategy>(
    { queryKey: currentKey(siteId) },
    (strategy) => strategy && { ...strategy, ...running, isActive: 1, globalStrategy: strategy.globalStrategy },
  );
  changeListed(siteId, (strategy) => (isGlobal(strategy) ? strategy : { ...strategy, isActive: toText(strategy.strategyMode) === mode ? 1 : 0 }));
}

export function setScheduleOn(siteId: string, isOn: boolean) {
  const scheduleEnabled = isOn ? 1 : 0;
  setCurrentStrategy(siteId, { globalStrategy: { scheduleEnabled } });
  changeListed(siteId, (strategy) => (isGlobal(strategy) ? { ...strategy, scheduleEnabled } : strategy));
}

/** Whether the schedule of a strategy is switched on; one that doesn't say so is. */
export const isScheduleOn = (strategy: VendorStrategy) => readNumber(strategy.globalStrategy?.scheduleEnabled) !== 0;

/** Asks the service now. */
export const readIsScheduleOn = async (siteId: string) => isScheduleOn(await readCurrentStrategy(siteId));

/** Names the maker of the site's inverter; empty when the service names none. */
export const useFrontSystemType = (siteId: string, enabled = true) =>
  useLiveQuery<string>({
    key: ['frontSystemType', siteId],
    read: async () => {
      const types: unknown = requireRecord(await getFrontSystemTypeV1({ homeId: siteId }));
      return Array.isArray(types) ? toText(types[0]) : '';
    },
    enabled: enabled && siteId !== '',
  });

/** The modes that a time slot can run. */
export const useSlotModes = (siteId: string) =>
  useLiveQuery<ModeOption[]>({
    key: ['slotModes', siteId],
    read: async () => toModeOptions(requireRecords(await listModeV2({ homeId: siteId, type: 2 }))),
    enabled: siteId !== '',
  });

const readSchedule = async (siteId: string, mode: string): Promise<StrategyScheduleSlot[]> =>
  requireRecords(await listStrategyScheduleV2({ homeId: siteId, strategyMode: mode, type: 2 }));

/** The stored time slots of a schedule. */
export const useSchedule = (siteId: string, mode: string) =>
  useLiveQuery<StrategyScheduleSlot[]>({
    key: scheduleKey(siteId, mode),
    read: () => readSchedule(siteId, mode),
    everyVisit: true,
    enabled: siteId !== '' && mode !== '',
  });

/** Shows what was saved or deleted before the schedule has been read again; the service numbers saved slots anew. */
export function setStoredSchedule(siteId: string, mode: string, change: (slots: StrategyScheduleSlot[]) => StrategyScheduleSlot[]) {
  queryClient.setQueriesData<StrategyScheduleSlot[]>({ queryKey: scheduleKey(siteId, mode) }, (slots) => slots && change(slots));
}

export { readSchedule };
