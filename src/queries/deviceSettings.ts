/*
 * Reads one form of a device's settings out of the device tree, follows it as a live answer and
 * sends back the fields that were changed. The reading hook and the save command share one answer
 * description, so a save updates the same entry that the form shows.
 */
import { firstText } from '@/lib/read';
import type { DeviceDetailQuery } from '@/models/energyDevices/actionTree';
import { buildSettingDetail, listSettingChanges, storeTexts, type SettingDetail } from '@/models/energyDevices/settingForm';
import { requireSuccess, ServiceRefusal } from '@/services/answers';
import { setDeviceParams } from '@/services/api/energyDevice';
import { putAnswer } from './changes';
import { command } from './command';
import { LIVE_MS } from './energy';
import { energyDeviceKey, readDeviceTree } from './energyDevices';
import { useLiveQuery, type Answer } from './useLiveQuery';

export type DeviceSettingQuery = DeviceDetailQuery & { targetActionType?: string; settingKey?: string };

export async function readDeviceSettings({ targetActionType, settingKey, ...query }: DeviceSettingQuery): Promise<SettingDetail | null> {
  const actionType = firstText(targetActionType, settingKey);
  // Without an action type nothing is asked of the service, and the answer is null.
  return actionType ? buildSettingDetail(await readDeviceTree(query, actionType, 0), actionType) : null;
}

/**
 * The whole rest of the query is part of the key, so two forms of one device don't share an entry.
 */
const settingsOf = ({ deviceId, ...query }: DeviceSettingQuery): Answer<SettingDetail | null> => ({
  key: [...energyDeviceKey(deviceId), 'settings', query],
  read: () => readDeviceSettings({ deviceId, ...query }),
  holds: 'record',
  everyMs: LIVE_MS,
});

/** A form of settings as the device holds them now. */
export const useDeviceSettings = (query: DeviceSettingQuery) => useLiveQuery(settingsOf(query));

/** Sets what differs from what the device holds, and nothing else. `texts` is all that the form holds, by the keys of its fields. */
export const saveDeviceSettings = command({
  async send({ deviceId }: DeviceSettingQuery, serial: string | undefined, held: SettingDetail, texts: Record<string, string>) {
    if (!deviceId) throw new ServiceRefusal('deviceId is required');
    const keyValueList = listSettingChanges(held, texts);
    // With no differences no request goes out and the save still succeeds.
    if (keyValueList.length > 0) requireSuccess(await setDeviceParams({ deviceId, deviceSN: serial || undefined, keyValueList }));
  },
  shows: (_done, query, _serial, _held, texts) => putAnswer(settingsOf(query), (detail) => detail && storeTexts(detail, texts)),
  // These are the beginnings of the ledger and sections keys, without the picked query that ends
  // them.
  changes: ({ deviceId }) => ['ledger', 'sections'].map((name) => [...energyDeviceKey(deviceId), name]),
});
