import { isEmpty, type Loose } from '@/lib/read';
import { requireSuccess, ServiceRefusal } from '../answers';
import type { ApiEnvelope } from '../request';
import { post, quon, type Id } from './calls';

export type PanelRequest = { homeId: Id; deviceId: Id };
export type PanelPageRequest = PanelRequest & { pageNum: number; pageSize?: number; aggregateType?: 0 | 1; startTime?: number; endTime?: number };
export type PanelPage<T> = { list?: T[]; total?: number };

/** The answer's data; a success may leave out what is null. */
export function panelResponseData<T>(answer: ApiEnvelope<T>): T | null {
  const data = requireSuccess(answer);
  const isSaid = answer.success === true || !isEmpty(answer.code);
  if (data === undefined && !isSaid) throw new ServiceRefusal();
  return data ?? null;
}

const panel =
  <T = Loose, Request extends PanelRequest = PanelRequest>(action: string) =>
  (body: Request, signal?: AbortSignal) =>
    post<T>(quon(`/v2/smartPanel/${action}`), body, { signal });

/** The months of a history come one at a time. */
const monthly = (action: string) => (body: PanelPageRequest, signal?: AbortSignal) =>
  post<PanelPage<Loose>>(quon(`/v2/smartPanel/${action}`), { ...body, pageSize: 1 }, { signal });

export const getPanelIndicators = panel('getIndicators');
export const getPanelPorts = panel<Loose[]>('listDeviceEnergyFlow');
export const getPanelContacts = panel<Loose[]>('listContactorMonitoring');
export const getPanelLatestSwitch = panel('getLatestStrategyChanges');
export const getPanelStrategies = panel<Loose[]>('listStrategies');
export const switchPanelStrategy = panel<unknown, PanelRequest & { strategyId: Id }>('switchStrategy');
export const getPanelSwitchHistory = panel<PanelPage<Loose>, PanelPageRequest>('pageStrategySwitchRecords');
export const getPanelBill = panel('getCurrentMonthBill');
export const getPanelBillHistory = monthly('pageBillsRecord');
export const getPanelBackup = panel('getCurrentMonthBackupELe');
export const getPanelBackupHistory = monthly('pageBackupEleRecord');

/** How the panel's controller names a panel. */
export type ControllerRequest = { homeId: string; smartPanelId: string };

export const getSmartPanelRuntime = (body: ControllerRequest, signal?: AbortSignal) => post<Loose>(quon('/v1/smartPanel/roru/monitor'), body, { signal });
export const listSmartPanelDi = (body: ControllerRequest, signal?: AbortSignal) => post<Loose[]>(quon('/v1/smartPanel/roru/listDIMonitor'), body, { signal });
