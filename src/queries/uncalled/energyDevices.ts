// What energy devices show, for pages that take a failure for a device without data. No screen is one of them.
import { isRecord } from '@/lib/read';
import { toText } from '@/lib/text';
import type { DeviceDetailQuery } from '@/models/energyDevices/actionTree';
import { buildDeviceOverview, type DeviceDetail } from '@/models/energyDevices/deviceDetail';
import { toDeviceOverview, type DeviceCategory, type DeviceOverviewResult } from '@/models/energyDevices/deviceOverview';
import type { DeviceDetailSections } from '@/models/energyDevices/deviceSections';
import type { InverterAnalysis } from '@/models/energyDevices/inverterAnalysis';
import { buildMeterOverview, type MeterDeviceDetailOverview } from '@/models/energyDevices/meterBranches';
import { listSettingChanges, type SettingDetail } from '@/models/energyDevices/settingForm';
import { getAnswerText } from '@/services/answers';
import { setDeviceParams } from '@/services/api/energyDevice';
import { readDeviceSettings, type DeviceSettingQuery } from '../deviceSettings';
import { readSiteDevices } from '../energy';
import { readDeviceLedger, readDeviceSections, readInverterAnalysis } from '../energyDevices';
import { readOr } from './readOr';

type SiteQuery = { homeId: unknown; category?: DeviceCategory | 'all' };

/**
 * The fallback is the overview of a site without devices. It is built before the read starts, from
 * the same site id.
 */
export const listDeviceOverview = ({ homeId, category }: SiteQuery): Promise<DeviceOverviewResult> =>
  readOr('listDeviceOverview', toDeviceOverview(null, toText(homeId)), () => readSiteDevices(toText(homeId), category));

export const getDeviceDetailOverview = (query: DeviceDetailQuery): Promise<DeviceDetail | null> =>
  readOr('getDeviceDetailOverview', null, async () => {
    // The overview is built inside the read, so an error while building also ends in null and a
    // warning instead of reaching the page.
    const root = await readDeviceLedger(query);
    return root && buildDeviceOverview(root, query);
  });

/** The overview of the wanted branch, or of the first when the meter has no such branch. */
export const getMeterDeviceDetailOverview = (query: DeviceDetailQuery, branchKey?: string): Promise<MeterDeviceDetailOverview> =>
  readOr('getMeterDeviceDetailOverview', { detail: null, branches: [] }, async () => {
    const root = await readDeviceLedger(query);
    // The empty result stands here for a meter without a ledger and above for a failed read, so a
    // page handles one shape.
    return root ? buildMeterOverview(root, query, branchKey) : { detail: null, branches: [] };
  });

export const getDeviceDetailSections = (query: DeviceDetailQuery): Promise<DeviceDetailSections | null> =>
  readOr('getDeviceDetailSections', null, () => readDeviceSections(query));

export const getDeviceSettingDetail = (query: DeviceSettingQuery) => readOr('getDeviceSettingDetail', null, () => readDeviceSettings(query));

type AnalysisQuery = { homeId?: unknown; deviceId?: unknown; typeKey: string };

/** Null without a site or a device. */
export async function getInverterAnalysis({ homeId, deviceId, typeKey }: AnalysisQuery): Promise<InverterAnalysis | null> {
  // Ids may come as numbers or null: 7 becomes '7' and null becomes an empty text, which the next
  // line takes as missing.
  const query = { siteId: toText(homeId), deviceId: toText(deviceId), typeKey };
  // The check stands outside `readOr`, so a missing id causes neither a request nor a warning.
  return query.siteId && query.deviceId ? readOr('getInverterAnalysis', null, () => readInverterAnalysis(query)) : null;
}

/**
 * A save compares `values` with `detail`, so `values` has to hold the whole form. A field that was
 * loaded with '1' and is absent from `values` is sent as emptied, not skipped.
 */
export type DeviceSettingSaveRequest = {
  /** The form as it was loaded. */
  detail: SettingDetail;
  /** What it holds now, by the keys of its fields. */
  values: Readonly<Record<string, string | undefined>>;
  /**
   * Optional in the type only: without it the save stops with 'missing_device_id'.
   */
  deviceId?: string;
  deviceSN?: string;
};

/**
 * `code` is the service's own code when it gave one, else the HTTP status of a failure, or one of
 * the words 'ok', 'noop', 'failed' and 'missing_device_id'.
 */
export type DeviceSettingSaveResult = { success: boolean; code: string; msg?: string };

/**
 * Serves `readOr` as a fallback that looks at the error. A 502 with the body `{ msg: 'gateway' }`
 * becomes code '502' with the message 'gateway'.
 */
function toFailure(error: unknown): DeviceSettingSaveResult {
  const { status, data, msg, message } = error as { status?: number; data?: unknown; msg?: unknown; message?: unknown };
  const answer = isRecord(data) ? data : {};
  // What the service wrote in its body comes before the error's own message.
  const text = toText(answer.msg ?? answer.message ?? msg ?? message);
  return { success: false, code: toText(status) || 'failed', ...(text && { msg: text }) };
}

/** Sends what the user changed, and nothing else. */
export async function saveDeviceSetting(request: DeviceSettingSaveRequest): Promise<DeviceSettingSaveResult> {
  const deviceId = toText(request.deviceId);
  // Comes before the comparison, so a missing device is reported even when nothing has changed.
  if (!deviceId) return { success: false, code: 'missing_device_id', msg: 'deviceId is required' };
  // Values are compared as text: '5' equals a loaded 5, but '5.0' is a change.
  const keyValueList = listSettingChanges(request.detail, request.values);
  if (keyValueList.length === 0) return { success: true, code: 'noop' };
  return readOr('saveDeviceSetting', toFailure, async () => {
    // An empty serial number becomes undefined, which JSON leaves out of the body.
    const answer: unknown = await setDeviceParams({ deviceId, deviceSN: request.deviceSN || undefined, keyValueList });
    // A gateway's web page is no answer.
    if (!isRecord(answer)) return { success: false, code: 'failed' };
    const code = toText(answer.code);
    // A refusal can come with status 200, so the content decides. `{}` succeeds, since it neither
    // denies success nor names a code; `{ success: false, code: '200' }` fails, and so does code
    // '500'.
    const success = answer.success !== false && (!code || code === '200');
    // The service's code is kept even when it contradicts the outcome, so read `success` and not
    // `code` to learn how the save went.
    return { success, code: code || (success ? 'ok' : 'failed'), ...(getAnswerText(answer) && { msg: getAnswerText(answer) }) };
  });
}
