import { toText } from '@/lib/text';
import type { StrategyParam } from '@/services/api/strategy';

/** How a parameter is changed; any other kind is only shown or kept. */
export const EDIT_VALUE = 1;
export const EDIT_SWITCH = 2;

export const getParamKey = ({ paramCode, param }: StrategyParam): string => toText(paramCode) || toText(param);

export const getParamName = ({ paramName, paramCode, param }: StrategyParam, otherwise = '-'): string =>
  toText(paramName) || toText(paramCode) || toText(param) || otherwise;

export const getParamValue = ({ paramVal }: StrategyParam): string => String(paramVal ?? '');

export const isKind = (param: StrategyParam, kind: number) => Number(param.opType) === kind;

export const isOn = (param: StrategyParam): boolean => ['1', 'true'].includes(getParamValue(param).toLowerCase());

export const toSwitchValue = (isSwitchedOn: boolean) => (isSwitchedOn ? '1' : '0');

/** Writes a value into every parameter with the key; one without a key cannot be changed. */
export function setParamValue(params: StrategyParam[], key: string, paramVal: string): StrategyParam[] {
  return key ? params.map((param) => (getParamKey(param) === key ? { ...param, paramVal } : param)) : params;
}

/**
 * The parameters of a mode, with the values that are held for those that it shares.
 * A mode without parameters of its own leaves the held ones as they are.
 */
export function mergeModeParams(template: StrategyParam[], held: StrategyParam[] = []): StrategyParam[] {
  if (template.length === 0) return held;
  return template.map((param) => {
    const known = held.find((one) => getParamKey(one) === getParamKey(param));
    const otherwise = param.paramVal ?? (isKind(param, EDIT_SWITCH) ? '1' : '');
    return { ...param, paramVal: String(known?.paramVal ?? otherwise) };
  });
}
