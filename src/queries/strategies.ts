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
const currentKey = (siteId: string) => [...strategyKey(siteId), 'current'];
const scheduleKey = (siteId: string, mode: string) => [...strategyKey(siteId), 'schedule', mode];

/** The work modes of a site, the global one among them. */
export const useStrategies = (siteId: string) =>
  useLiveQuery<VendorStrategy[]>({
    key: [...strategyKey(siteId), 'list'],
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
export function setStoredStrategy(siteId: string, saved: Partial<VendorStrategy>) {
  queryClient.setQueriesData<VendorStrategy>({ queryKey: currentKey(siteId) }, (strategy) => strategy && { ...strategy, ...saved });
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
