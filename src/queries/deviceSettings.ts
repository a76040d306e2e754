import { firstText, isRecord, readOr } from '@/lib/read';
import { toText } from '@/lib/text';
import type { DeviceDetailQuery } from '@/models/energyDevices/actionTree';
import { buildSettingDetail, listSettingChanges, storeTexts, type SettingDetail } from '@/models/energyDevices/settingForm';
import { getAnswerText } from '@/services/answers';
import { setDeviceParams } from '@/services/api/energyDevice';
import { queryClient } from '@/stores/queryClient';
import { LIVE_MS } from './energy';
import { energyDeviceKey, readDeviceTree } from './energyDevices';
import { useLiveQuery, useVisit } from './useLiveQuery';

export type DeviceSettingQuery = DeviceDetailQuery & { targetActionType?: string; settingKey?: string };

export async function readDeviceSettings({ targetActionType, settingKey, ...query }: DeviceSettingQuery): Promise<SettingDetail | null> {
  const actionType = firstText(targetActionType, settingKey);
  return actionType ? buildSettingDetail(await readDeviceTree(query, actionType, 0), actionType) : null;
}

/** A form of settings as the device holds them now. */
export function useDeviceSettings({ deviceId, ...query }: DeviceSettingQuery) {
  const key = [...energyDeviceKey(deviceId), 'settings', query, useVisit()];
  const settings = useLiveQuery({ key, read: () => readDeviceSettings({ deviceId, ...query }), everyMs: LIVE_MS });
  /** What the device was set to counts until it is read again; what was asked before would take it back. */
  const store = (texts: Readonly<Record<string, string>>) => {
    void queryClient.cancelQueries({ queryKey: key });
    queryClient.setQueriesData<SettingDetail | null>({ queryKey: key }, (detail) => detail && storeTexts(detail, texts));
  };
  return { ...settings, store };
}

export type DeviceSettingSaveRequest = {
  /** The form as it was loaded. */
  detail: SettingDetail;
  /** What it holds now, by the keys of its fields. */
  values: Readonly<Record<string, string | undefined>>;
  deviceId?: string;
  deviceSN?: string;
};

export type DeviceSettingSaveResult = { success: boolean; code: string; msg?: string };

function toFailure(error: unknown): DeviceSettingSaveResult {
  const { status, data, msg, message } = error as { status?: number; data?: unknown; msg?: unknown; message?: unknown };
  const answer = isRecord(data) ? data : {};
  const text = toText(answer.msg ?? answer.message ?? msg ?? message);
  return { success: false, code: toText(status) || 'failed', ...(text && { msg: text }) };
}

/** Sends what the user changed, and nothing else. */
export async function saveDeviceSetting(request: DeviceSettingSaveRequest): Promise<DeviceSettingSaveResult> {
  const deviceId = toText(request.deviceId);
  if (!deviceId) return { success: false, code: 'missing_device_id', msg: 'deviceId is required' };
  const keyValueList = listSettingChanges(request.detail, request.values);
  if (keyValueList.length === 0) return { success: true, code: 'noop' };
  return readOr('saveDeviceSetting', toFailure, async () => {
    const answer: unknown = await setDeviceParams({ deviceId, deviceSN: request.deviceSN || undefined, keyValueList });
    // A gateway's web page is no answer.
    if (!isRecord(answer)) return { success: false, code: 'failed' };
    const code = toText(answer.code);
    const success = answer.success !== false && (!code || code === '200');
    return { success, code: code || (success ? 'ok' : 'failed'), ...(getAnswerText(answer) && { msg: getAnswerText(answer) }) };
  });
}
