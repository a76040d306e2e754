/*
 * Turns the strategies of a site into cards ready to draw, filling in a title, a colour and a key
 * where the service gives none. Each card also carries its untouched strategy, from which the
 * parameters can be read later.
 */
import { readRecords } from '@/lib/read';
import { toText } from '@/lib/text';
import type { StrategyParam, VendorStrategy } from '@/services/api/strategy';

const GLOBAL = 0;
export const PEAK_SHAVING = 'PeakShaving';

const dots: Record<string, string> = {
  SelfUse: '#EAB308',
  Feedin: '#8B5CF6',
  Backup: '#06B6D4',
  PeakShaving: '#EC4899',
  ForceCharge: '#22C55E',
  ForceDischarge: '#F97316',
};
const GLOBAL_DOT = '#895ef6';
export const OTHER_DOT = '#3B82F6';

export type WorkModeCard = {
  key: string;
  title: string;
  desc: string;
  dotColor: string;
  isGlobal: boolean;
  isActive: boolean;
  strategyMode: string;
  strategy: VendorStrategy;
};

export function toWorkModeCards(strategies: VendorStrategy[]): WorkModeCard[] {
  return strategies.map((strategy, index) => {
    const strategyMode = toText(strategy.strategyMode);
    // The check for empty text comes first because Number('') is 0, which would make a strategy
    // without a type global.
    const isGlobal = toText(strategy.type) !== '' && Number(strategy.type) === GLOBAL;
    // An id that is absent or 0 can't tell cards apart, so the position does: "Backup" at index 2
    // gets "Backup-2".
    return {
      key: Number(strategy.strategyId ?? 0) === 0 ? `${strategyMode || 'mode'}-${index}` : toText(strategy.strategyId),
      title: toText(strategy.strategyModeName) || strategyMode || '-',
      desc: toText(strategy.strategyModeDesc),
      dotColor: isGlobal ? GLOBAL_DOT : (dots[strategyMode] ?? OTHER_DOT),
      isGlobal,
      isActive: Number(strategy.isActive) === 1,
      strategyMode,
      strategy,
    };
  });
}

export const readParamList = ({ paramList }: VendorStrategy) => readRecords(paramList) as StrategyParam[];
