/*
 * Sends an edited settings form to the device service and reports the outcome in one result shape.
 * The device id is checked first, then the form's texts are compared with the loaded values, and
 * the differences go out in a single call. A thrown error and an answer that reports failure both
 * end as a result with success false, so a caller looks at the result in either case.
 */
import { firstText, isRecord, readOr } from '@/lib/read';
import { toText } from '@/lib/text';
import { getAnswerText } from '@/services/answers';
import { setDeviceParams } from '@/services/api/energyDevice';
import { getSettingLeaves, type SettingDetail } from './settingForm';

export type DeviceSettingSaveRequest = {
  /** The form as it was loaded. */
  detail: SettingDetail;
  /** What it holds now, by the keys of its fields. */
  values: Readonly<Record<string, string | undefined>>;
  deviceId?: string;
  deviceSN?: string;
};

export type DeviceSettingSaveResult = { success: boolean; code: string; msg?: string };

/** The fields whose text differs from what the service holds. */
function listChanges({ detail, values }: DeviceSettingSaveRequest) {
  // A key that values lacks counts as empty text: a stored 20 without an entry goes out as ''. The
  // caller must therefore pass the texts of unedited fields too. The comparison is by text, so
  // '20' equals a stored 20 while '20.0' is a change.
  return getSettingLeaves(detail)
    .map((field) => ({ field, text: values[field.key] ?? '' }))
    .filter(({ field, text }) => text !== String(field.value ?? ''))
    .map(({ field, text }) => ({ key: firstText(field.submitKey, field.key), value: text, ...(field.rawType && { valueType: field.rawType }) }))
    .filter(({ key }) => key);
}

function toFailure(error: unknown): DeviceSettingSaveResult {
  const { status, data, msg, message } = error as { status?: number; data?: unknown; msg?: unknown; message?: unknown };
  const answer = isRecord(data) ? data : {};
  // The text in the error's body goes before the error's own. Since ?? passes over null and
  // undefined alone, an empty msg in the body ends the search.
  const text = toText(answer.msg ?? answer.message ?? msg ?? message);
  return { success: false, code: toText(status) || 'failed', ...(text && { msg: text }) };
}

/** Sends what the user changed, and nothing else. */
export async function saveDeviceSetting(request: DeviceSettingSaveRequest): Promise<DeviceSettingSaveResult> {
  const deviceId = toText(request.deviceId);
  if (!deviceId) return { success: false, code: 'missing_device_id', msg: 'deviceId is required' };
  const keyValueList = listChanges(request);
  if (keyValueList.length === 0) return { success: true, code: 'noop' };
  return readOr('saveDeviceSetting', toFailure, async () => {
    const answer: unknown = await setDeviceParams({ deviceId, deviceSN: request.deviceSN || undefined, keyValueList });
    // A gateway's web page is no answer.
    if (!isRecord(answer)) return { success: false, code: 'failed' };
    const code = toText(answer.code);
    // A missing code counts as success unless success is exactly false; a code of '500' fails even
    // beside success: true.
    const success = answer.success !== false && (!code || code === '200');
    return { success, code: code || (success ? 'ok' : 'failed'), ...(getAnswerText(answer) && { msg: getAnswerText(answer) }) };
  });
}
