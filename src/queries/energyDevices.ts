import type { QueryKey } from '@tanstack/react-query';
import { loadDeviceLedger, type DeviceDetailQuery } from '@/models/energyDevices/actionTree';
import { loadDeviceBrief } from '@/models/energyDevices/deviceBrief';
import { loadDeviceDetailSections } from '@/models/energyDevices/deviceSections';
import { loadInverterAnalysis } from '@/models/energyDevices/inverterAnalysis';
import { loadDeviceSettingDetail, storeTexts, type DeviceSettingQuery, type SettingDetail } from '@/models/energyDevices/settingForm';
import { loadEleStatistics } from '@/models/statistics/energyFlow';
import type { DeviceBrief } from '@/services/api/energyDevice';
import { queryClient } from '@/stores/queryClient';
import { energyKey } from './energy';
import { useLiveQuery, useVisit } from './useLiveQuery';

const REFRESH_MS = 60_000;

/** What a device's page shows: it begins anew with each visit, follows that page alone, and stays while another one lies above. */
const useDeviceQuery = <T>(key: QueryKey, read: (signal: AbortSignal) => Promise<T>, enabled: boolean) =>
  useLiveQuery({ key: [...key, useVisit()], read, everyMs: REFRESH_MS, inBackground: true, enabled });

/** All that is known of one device begins so. */
export const energyDeviceKey = (deviceId: string | undefined) => ['energyDevice', deviceId];

/** The members of a query that the service is asked with. */
const pick = ({ homeId, parentId, deviceTypeId, factoryType }: DeviceDetailQuery) => ({ homeId, parentId, deviceTypeId, factoryType });

/** What a device shows now. */
export const useDeviceLedger = (query: DeviceDetailQuery, enabled: boolean) =>
  useDeviceQuery([...energyDeviceKey(query.deviceId), 'ledger', pick(query)], () => loadDeviceLedger(query), enabled);

/** How a device runs, and the forms of its settings. */
export const useDeviceSections = (query: DeviceDetailQuery, enabled: boolean) =>
  useDeviceQuery([...energyDeviceKey(query.deviceId), 'sections', pick(query)], () => loadDeviceDetailSections(query), enabled);

/** What the whole site has charged, discharged and generated. */
export const useSiteTotals = (homeId: string, enabled: boolean) =>
  useDeviceQuery(['siteTotals', homeId], (signal) => loadEleStatistics(homeId, signal), enabled);

/** What an inverter has done, of one type. Types that were looked at show their figures at once while the page stays. */
export const useInverterAnalysis = (query: { homeId: string; deviceId?: string; typeKey: string }, enabled: boolean) =>
  useDeviceQuery([...energyDeviceKey(query.deviceId), 'analysis', query.homeId, query.typeKey], () => loadInverterAnalysis(query), enabled);

/** A form of settings as the device holds them now. */
export function useDeviceSettings({ deviceId, ...query }: DeviceSettingQuery) {
  const key = [...energyDeviceKey(deviceId), 'settings', query, useVisit()];
  const settings = useLiveQuery({ key, read: () => loadDeviceSettingDetail({ deviceId, ...query }), everyMs: REFRESH_MS });
  /** What the device was set to counts until it is read again; what was asked before would take it back. */
  const store = (texts: Readonly<Record<string, string>>) => {
    void queryClient.cancelQueries({ queryKey: key });
    queryClient.setQueriesData<SettingDetail | null>({ queryKey: key }, (detail) => detail && storeTexts(detail, texts));
  };
  return { ...settings, store };
}

type BriefOptions = {
  homeId: string;
  deviceId?: string;
  deviceTypeId?: string;
  /** In place of the site's list. */
  loadBrief?: () => Promise<DeviceBrief | null | undefined>;
  enabled: boolean;
};

/** What a device is. */
export function useDeviceBrief({ homeId, deviceId, deviceTypeId, loadBrief, enabled }: BriefOptions) {
  const key = [...energyDeviceKey(deviceId), 'brief', { homeId, deviceTypeId }];
  const read = async () => (loadBrief ? ((await loadBrief()) ?? null) : loadDeviceBrief({ homeId, deviceId, deviceTypeId }));
  const query = useDeviceQuery<DeviceBrief | null>(key, read, enabled);
  /** Shows a new name at once; the next refresh brings the service's copy. Whatever else names the device asks again. */
  const rename = (deviceName: string) => {
    // An answer that was asked for earlier doesn't bring the old name back.
    void queryClient.cancelQueries({ queryKey: key });
    queryClient.setQueriesData<DeviceBrief | null>({ queryKey: key }, (brief) => brief && { ...brief, deviceName });
    void queryClient.invalidateQueries({ queryKey: energyKey(homeId) });
  };
  return { ...query, rename };
}
