import { isRecord, parseJson, readNumber } from '@/lib/read';
import { toText } from '@/lib/text';

/** Something that a device can do in a scene. */
export type SceneItemControl = { actionItemField?: unknown; actionItemFieldName?: unknown; extInfo?: unknown };

export type SceneControlExtInfo = {
  /** Part of the device that the control belongs to. */
  controlGroup?: string;
  /** Whether the user types a value for the action. */
  passValue?: boolean;
  /** What that value starts with. */
  value?: number;
};

/** Text that is empty or broken has no fields. */
export function parseSceneControlExtInfo(extInfo: unknown): SceneControlExtInfo {
  const parsed = parseJson(toText(extInfo));
  if (parsed === undefined) return {};
  const { controlGroup, passValue, value } = isRecord(parsed) ? parsed : {};
  return { controlGroup: toText(controlGroup), passValue: passValue === true || passValue === 'true' || passValue === 1, value: readNumber(value) };
}

export const sceneControlRequiresValue = ({ extInfo }: SceneItemControl) => parseSceneControlExtInfo(extInfo).passValue === true;
export const sceneControlDefaultValue = ({ extInfo }: SceneItemControl) => parseSceneControlExtInfo(extInfo).value;
export const sceneControlGroup = ({ extInfo }: SceneItemControl) => parseSceneControlExtInfo(extInfo).controlGroup ?? '';

export type SceneActionTab = 'byDeviceType' | 'byDevice';
export type SceneDevice = { deviceId?: unknown; deviceName?: unknown; deviceType?: unknown; deviceTypeName?: unknown; roomName?: unknown };
export type SceneDeviceType = { deviceType?: unknown; deviceTypeName?: unknown };
export type SceneActionRowItem = { id: string; title: string; subtitle: string; deviceType: string; selected: boolean };

type SceneActionChoices = {
  activeTab: SceneActionTab;
  deviceTypes: SceneDeviceType[];
  devices: SceneDevice[];
  selectedDeviceType?: string;
  selectedDeviceId?: string;
};

/** What the user picks an action for: a type of devices, or one device. */
export function mapSceneActionRows({ activeTab, deviceTypes, devices, selectedDeviceType, selectedDeviceId }: SceneActionChoices): SceneActionRowItem[] {
  if (activeTab === 'byDeviceType') {
    return deviceTypes.map((entry) => {
      const deviceType = toText(entry.deviceType);
      const name = toText(entry.deviceTypeName);
      const id = deviceType || name;
      return { id, title: name || deviceType || '--', subtitle: deviceType || '--', deviceType, selected: selectedDeviceType === id };
    });
  }
  return devices.map((entry) => {
    const id = toText(entry.deviceId);
    const deviceType = toText(entry.deviceType);
    return { id, title: toText(entry.deviceName) || id || '--', subtitle: deviceType || '--', deviceType, selected: selectedDeviceId === id };
  });
}

export function buildSceneActionControlSelectionKey(tab: SceneActionTab, { deviceId, deviceType }: { deviceId?: unknown; deviceType?: unknown }): string {
  const part = toText(tab === 'byDeviceType' ? deviceType : deviceId);
  return part && `${tab}:${part}`;
}
