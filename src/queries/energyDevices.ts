import { useMemo } from 'react';
import { isRecord, readRecords, type Loose } from '@/lib/read';
import { normalizeData } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import type { DeviceDetailQuery } from '@/models/energyDevices/actionTree';
import { buildDeviceSections, type DeviceDetailSections } from '@/models/energyDevices/deviceSections';
import { buildInverterAnalysis, getAnalysisTypeNumber } from '@/models/energyDevices/inverterAnalysis';
import { requireSuccess, ServiceRefusal } from '@/services/answers';
import { getDeviceActionTree, getListBrief, getTypeEleStatistics, type DeviceBrief } from '@/services/api/energyDevice';
import { fetchEleStatistics } from '@/services/api/statistics';
import { putAnswers } from './changes';
import { getEndOf, LIVE_MS } from './energy';
import { useLiveQuery } from './useLiveQuery';

/** What a device's page shows is also followed while the phone lies there. */
const onPage = { everyMs: LIVE_MS, inBackground: true };
const presentOnPage = { ...onPage, holds: 'state' } as const;

/** All that is known of one device begins so. */
export const energyDeviceKey = (deviceId: string | undefined) => ['energyDevice', deviceId];

/** A device as the service describes it. What the answer holds counts, whatever its code; a refusal that holds nothing throws. */
export async function readDeviceTree(query: DeviceDetailQuery, actionType: string, level: 0 | 1): Promise<Loose | null> {
  const answer = await getDeviceActionTree({
    containerId: query.homeId,
    parentId: query.parentId,
    actionType,
    factoryType: query.factoryType,
    deviceType: query.deviceTypeId,
    deviceId: query.deviceId,
    level,
  });
  if (isRecord(answer?.data)) return answer.data;
  requireSuccess(answer);
  return null;
}

/** What a device shows: its states and its measured values. */
export const readDeviceLedger = (query: DeviceDetailQuery) => readDeviceTree(query, 'device_ledger', 0);

/** The members of a query that the service is asked with. */
const pick = ({ homeId, parentId, deviceTypeId, factoryType }: DeviceDetailQuery) => ({ homeId, parentId, deviceTypeId, factoryType });

/** What a device shows now. */
export const useDeviceLedger = (query: DeviceDetailQuery, enabled = true) =>
  useLiveQuery({ ...presentOnPage, key: [...energyDeviceKey(query.deviceId), 'ledger', pick(query)], read: () => readDeviceLedger(query), enabled });

export async function readDeviceSections(query: DeviceDetailQuery): Promise<DeviceDetailSections> {
  const answers = await Promise.allSettled([readDeviceTree(query, 'device_run_data', 1), readDeviceTree(query, 'device_param_config', 0)]);
  const failures: unknown[] = answers.flatMap((answer) => (answer.status === 'rejected' ? [answer.reason] : []));
  // Who may see how a device runs need not be told how it is set.
  if (failures.length === 2 || failures.some((failure) => !(failure instanceof ServiceRefusal))) throw failures[0];
  const [runData, paramConfig] = answers.map((answer) => (answer.status === 'fulfilled' ? answer.value : null));
  return buildDeviceSections(runData!, paramConfig!);
}

/** How a device runs, and the forms of its settings. */
export const useDeviceSections = (query: DeviceDetailQuery) =>
  useLiveQuery({ ...presentOnPage, key: [...energyDeviceKey(query.deviceId), 'sections', pick(query)], read: () => readDeviceSections(query) });

/** What the whole site has charged, discharged and generated today, this month, this year and in total, each with its unit. */
export const useSiteTotals = (siteId: string) =>
  useLiveQuery({
    ...presentOnPage,
    key: ['siteTotals', siteId],
    read: async (signal) => normalizeData(requireSuccess(await fetchEleStatistics(siteId, signal))) ?? null,
    enabled: siteId !== '',
  });

type AnalysisQuery = { siteId: string; deviceId?: string; typeKey: string };

export async function readInverterAnalysis({ siteId, deviceId = '', typeKey }: AnalysisQuery) {
  const answer = await getTypeEleStatistics({ homeId: siteId, type: getAnalysisTypeNumber(typeKey), deviceId });
  const data: Loose = isRecord(answer.data) ? answer.data : (requireSuccess(answer), {});
  return buildInverterAnalysis(data, typeKey);
}

/** What an inverter has done today, this month and in total, of one type. */
export const useInverterAnalysis = (query: AnalysisQuery) =>
  useLiveQuery({
    ...onPage,
    holds: 'record',
    endsAt: getEndOf('day'),
    key: [...energyDeviceKey(query.deviceId), 'analysis', query.siteId, query.typeKey],
    read: () => readInverterAnalysis(query),
    enabled: query.siteId !== '' && Boolean(query.deviceId),
  });

type BriefQuery = { siteId: string; deviceId?: string; deviceTypeId?: string };

/** The device's entry in the site's list, else the first; null when the list is empty. */
export async function readDeviceBrief({ siteId, deviceId, deviceTypeId }: BriefQuery): Promise<DeviceBrief | null> {
  // Some pages know a charger by another word than the service.
  const typeId = deviceTypeId === 'chargingPile' ? 'charging_pile' : deviceTypeId;
  const answer = await getListBrief({ homeId: siteId, deviceTypeId: toText(typeId) ? typeId : undefined });
  const { data } = answer;
  if (data && !Array.isArray(data)) throw new ServiceRefusal();
  if (!data?.length) requireSuccess(answer);
  const briefs = readRecords(data) as DeviceBrief[];
  return briefs.find((brief) => toText(brief.deviceId) === toText(deviceId)) ?? briefs[0] ?? null;
}

const briefKey = (deviceId: string | undefined) => [...energyDeviceKey(deviceId), 'brief'];

/** Shows a device's new name at once. */
export const showDeviceName = (deviceId: string, deviceName: string) =>
  putAnswers<DeviceBrief | null>(briefKey(deviceId), (brief) => (toText(brief?.deviceId) === deviceId ? { ...brief, deviceName } : brief));

type BriefOptions = {
  siteId: string;
  deviceId?: string;
  deviceTypeId?: string;
  /** In place of the site's list. */
  loadBrief?: () => Promise<DeviceBrief | null | undefined>;
  enabled: boolean;
};

/** What a device is. Whether it is online is unknown once that can't be read anew. */
export function useDeviceBrief({ siteId, deviceId, deviceTypeId, loadBrief, enabled }: BriefOptions) {
  const brief = useLiveQuery<DeviceBrief | null>({
    ...onPage,
    holds: 'record',
    key: [...briefKey(deviceId), { siteId, deviceTypeId }],
    read: async () => (loadBrief ? ((await loadBrief()) ?? null) : readDeviceBrief({ siteId, deviceId, deviceTypeId })),
    enabled,
  });
  const { data, isPresent } = brief;
  const shown = useMemo(() => (data && !isPresent ? { ...data, communicationStatusName: undefined } : data), [data, isPresent]);
  return { ...brief, data: shown };
}
