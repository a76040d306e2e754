import { toKey } from '@/models/panel/strategyWords';
import type { SmartPanelBreaker, SmartPanelRelay } from '../modules';

export type PanelModule = {
  id: string;
  /** An empty slot has none. */
  label?: string;
  /** Its share of the row's width. */
  weight: number;
  /** Width by height of its drawing; an empty slot has none. */
  aspect?: number;
  /** Under which its breaker or relay is found. */
  data?: string;
  handle?: 'narrow' | 'wide';
};

const [NARROW, WIDE] = [10 / 37, 46 / 111];
const module = (label: string, handle?: PanelModule['handle'], weight = 60, aspect = NARROW): PanelModule => {
  const id = label.toLowerCase();
  return { id, label, weight, aspect, data: id, handle };
};

export const moduleRows: PanelModule[][] = [
  [...[1, 2, 3, 4, 5, 6, 7].map((number) => module(`QF${number}`, 'narrow')), { id: 'qf8-empty', weight: 60 }, module('KM1', 'narrow')],
  [
    module('QF8', 'narrow'),
    module('SPD', undefined, 92, WIDE),
    module('KA2', 'wide', 92, WIDE),
    module('SPS', undefined, 92, WIDE),
    { id: 'terminal', weight: 185, aspect: 49 / 51 },
    { id: 'row2-spacer', weight: 19 },
  ],
  Array.from({ length: 9 }, (_, index) => ({ id: `blank-${index + 1}`, weight: 60, aspect: NARROW })),
];

export type ModuleEntry = { kind: 'breaker'; item: SmartPanelBreaker } | { kind: 'relay'; item: SmartPanelRelay };

/** What is known of each module. A relay goes before a breaker of the same name. */
export function getModuleEntries(breakers: readonly SmartPanelBreaker[], relays: readonly SmartPanelRelay[]): Map<string, ModuleEntry> {
  const entries: ModuleEntry[] = [...breakers.map((item) => ({ kind: 'breaker' as const, item })), ...relays.map((item) => ({ kind: 'relay' as const, item }))];
  return new Map(entries.flatMap((entry) => [entry.item.id, entry.item.nameKey].map((name) => [toKey(name), entry] as const)));
}

/** The first module, in the order of the rows, of which anything is known. */
export const findFirstModule = (entries: ReadonlyMap<string, ModuleEntry>) =>
  moduleRows
    .flat()
    .map(({ data }) => data)
    .find((data) => data !== undefined && entries.has(data));
