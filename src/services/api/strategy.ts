/*
 * Reads and changes a site's energy strategies, their parameters and their schedules. The calls
 * named V2 go through `v2`, which posts the body to an action under /v2/strategy; the one named V1
 * posts to a container path instead. Literal types such as `type: 2` or `status: 0 | 1` hold
 * callers to the codes an action accepts, at compile time only. No call takes an abort signal.
 */
import { post, quon, type Id } from './calls';

export type StrategyParam = { paramCode?: string; param?: string; paramName?: string; paramVal?: string; [field: string]: unknown };

export type StrategyMode = { strategyMode?: Id; strategyModeName?: string; params?: StrategyParam[] };

export type VendorStrategy = {
  strategyId?: Id;
  strategyName?: string;
  strategyMode?: Id;
  strategyModeName?: string;
  strategyModeDesc?: string;
  /** 0 global, 1 normal, 2 schedule. */
  type?: number;
  /**
   * Comes as an id or a boolean, so a comparison with `true` alone does not cover both forms.
   */
  isActive?: Id | boolean;
  scheduleEnabled?: Id;
  cycleDay?: string | null;
  paramList?: StrategyParam[] | null;
  globalStrategy?: VendorStrategy | null;
};

export type StrategyScheduleSlot = {
  id?: Id;
  strategyMode?: Id;
  strategyModeName?: string;
  /** Minutes of the day. */
  startTime?: Id;
  endTime?: Id;
  paramList?: StrategyParam[] | null;
};

export type StrategySaveRequest = {
  homeId: Id;
  strategyName?: string;
  strategyMode?: Id;
  type: 0 | 1 | 2;
  scheduleEnabled: 0 | 1;
  paramList?: StrategyParam[];
  cycleDay?: string;
  /**
   * Slots are sent without their `id`, so a slot read from the service needs it taken off first.
   */
  scheduleParams?: Omit<StrategyScheduleSlot, 'id'>[];
};

/**
 * Without a type argument the answer's data is `unknown`, which makes a caller narrow it before
 * use.
 */
const v2 = <T = unknown>(action: string, body: object) => post<T>(quon(`/v2/strategy/${action}`), body);

export const listModeV2 = (body: { homeId: Id; type: 2 }) => v2<StrategyMode[]>('listMode', body);

export const listStrategyV2 = (body: { homeId: Id }) => v2<VendorStrategy[]>('listStrategy', body);

export const saveStrategyV2 = (body: StrategySaveRequest) => v2('save', body);

/**
 * Keyed by `containerId`, unlike the other v2 calls, which take `homeId`.
 */
export const removeScheduleParamV2 = (body: { containerId: Id; scheduleParamIds: Id[] }) => v2('removeScheduleParam', body);

export const switchStrategyV2 = (body: { homeId: Id; strategyMode: Id }) => v2('switchStrategy', body);

export const getCurrStrategyV2 = (body: { homeId: Id }) => v2<VendorStrategy>('getCurrStrategy', body);

export const listStrategyScheduleV2 = (body: { homeId: Id; strategyMode: Id; type: 2 }) => v2<StrategyScheduleSlot[]>('listStrategySchedule', body);

export const switchStrategyScheduleV2 = (body: { homeId: Id; strategyMode: Id; status: 0 | 1 }) => v2('switchStrategySchedule', body);

export const getModeDefaultParamV2 = (body: { homeId: Id; strategyMode: Id; type: 0 | 1 }) => v2<StrategyMode>('getModeDefaultParam', body);

export const resetModeDefaultParamV2 = (body: { homeId: Id; strategyMode: Id; type: 0 | 1 }) => v2('resetModeDefaultParam', body);

/**
 * The id travels as a query parameter, so the body is left undefined.
 */
export const getFrontSystemTypeV1 = (query: { homeId: Id }) => post<string[]>(quon('/v1/container/getFrontSystemType'), undefined, { query });
