/*
 * Brings the actions of a scene into one draft form and carries them between the editor's pages.
 * Stored items and the user's picks both go through createDraft; drafts that arrive in an address
 * are read by parseSceneItemsParam, the counterpart of serializeSceneItemsParam. Before an action
 * is added, appendSceneAction checks that it doesn't clash with one in the list. Lists are not
 * changed in place.
 */
import { isRecord, parseJson, readNumber } from '@/lib/read';
import { toRouteJson } from '@/lib/routeParams';
import { toText } from '@/lib/text';
import { parseSceneControlExtInfo, type SceneDevice } from './sceneControls';

/** One action of a scene while it is edited. Several actions of one device share their `id`. */
export type SceneActionDraft = {
  /**
   * The device's id if there is one, else control type and position, as in "scene-item-2" when
   * both are missing.
   */
  id: string;
  deviceId: string;
  controlType: string;
  controlValue?: number;
  /**
   * Empty stands for the whole device, which clashes with each of its groups.
   */
  controlGroup: string;
  deviceType: string;
  title: string;
  subtitle: string;
  /**
   * The room's name, else the value: 50 without a room gives " | 50".
   */
  deviceText: string;
};

/** One action as the service stores it. */
export type SceneItemRecord = {
  deviceId?: unknown;
  actionItemField?: unknown;
  controlType?: unknown;
  actionItemFieldName?: unknown;
  controlMeaning?: unknown;
  controlTypeName?: unknown;
  deviceName?: unknown;
  roomName?: unknown;
  controlValue?: unknown;
  controlGroup?: unknown;
  extInfo?: unknown;
  deviceType?: unknown;
  deviceTypeName?: unknown;
  devTypeId?: unknown;
  deviceTypeId?: unknown;
};

/**
 * The common shape of both sources; the values are still raw, and createDraft turns them into text
 * and numbers.
 */
type ActionParts = { device: SceneDevice; index: number; controlType: unknown; controlName: unknown; value: unknown; group: unknown; deviceType: unknown };

function createDraft({ device, index, controlType, controlName, value, group, deviceType }: ActionParts): SceneActionDraft {
  const deviceId = toText(device.deviceId);
  const control = toText(controlType);
  const controlValue = readNumber(value);
  return {
    id: deviceId || `${control || 'scene-item'}-${index}`,
    deviceId,
    controlType: control,
    controlValue,
    controlGroup: toText(group),
    deviceType: toText(deviceType),
    title: toText(device.deviceName) || deviceId,
    subtitle: toText(controlName) || control,
    deviceText: toText(device.roomName) || (controlValue === undefined ? '' : ` | ${controlValue}`),
  };
}

/**
 * Each ?? skips only null and undefined, so an empty text in actionItemField still wins over
 * controlType. extInfo is parsed only when the item has no controlGroup of its own.
 */
export const sceneItemResponseToDraft = (item: SceneItemRecord, index: number) =>
  createDraft({
    device: item,
    index,
    controlType: item.actionItemField ?? item.controlType,
    controlName: item.actionItemFieldName ?? item.controlMeaning ?? item.controlTypeName,
    value: item.controlValue,
    group: item.controlGroup ?? parseSceneControlExtInfo(item.extInfo).controlGroup,
    deviceType: item.deviceType ?? item.deviceTypeName ?? item.devTypeId ?? item.deviceTypeId,
  });

/** The action that the user picked for a device. */
export const sceneDeviceItemToDraft = (device: SceneDevice, index: number, controlType: unknown, controlName: unknown, value?: unknown, group?: unknown) =>
  createDraft({ device, index, controlType, controlName, value, group, deviceType: toText(device.deviceType) || device.deviceTypeName });

/** The actions that one page of the editor hands to the next in its address. */
export function parseSceneItemsParam(param: string | string[] | undefined): SceneActionDraft[] {
  // A parameter that occurs several times arrives as an array; the first one counts.
  const text = Array.isArray(param) ? param[0] : param;
  const items = parseJson(text);
  // An entry that is no record is read as an empty one, which readDraft drops. The index stays
  // that of the original list, so ids made from it may have gaps.
  return Array.isArray(items) ? items.flatMap((item, index) => readDraft(isRecord(item) ? item : {}, index)) : [];
}

function readDraft(item: Record<string, unknown>, index: number): SceneActionDraft[] {
  const texts = {
    deviceId: toText(item.deviceId),
    controlType: toText(item.controlType ?? item.actionItemField),
    controlGroup: toText(item.controlGroup),
    deviceType: toText(item.deviceType),
    title: toText(item.title),
    subtitle: toText(item.subtitle ?? item.actionItemFieldName),
    deviceText: toText(item.deviceText),
  };
  const controlValue = readNumber(item.controlValue);
  // A value of 0 is enough to keep an entry, but an id alone is not, as it isn't among the texts.
  if (controlValue === undefined && Object.values(texts).every((text) => !text)) return [];
  const { deviceId, controlType, title, subtitle } = texts;
  // An id that came along is kept. A new one adds the position even to a device id, as in "d1-0".
  return [
    {
      ...texts,
      id: toText(item.id) || `${deviceId || controlType || 'scene-item'}-${index}`,
      controlValue,
      title: title || deviceId || '--',
      subtitle: subtitle || controlType || '--',
    },
  ];
}

export const serializeSceneItemsParam = (items: readonly SceneActionDraft[]) => toRouteJson(items);

type ActionTarget = Pick<SceneActionDraft, 'deviceId' | 'controlGroup'>;

/** A device takes part once, or once with each of its control groups. */
function isSceneActionDuplicate(one: ActionTarget, other: ActionTarget): boolean {
  const deviceId = toText(one.deviceId);
  // Actions without a device never clash.
  if (!deviceId || deviceId !== toText(other.deviceId)) return false;
  const group = toText(one.controlGroup);
  const otherGroup = toText(other.controlGroup);
  // For one device, "A" and "B" go together, but an empty group clashes with "A".
  return !group || !otherGroup || group === otherGroup;
}

export function hasSceneActionDuplicate(items: readonly ActionTarget[], candidate?: ActionTarget): boolean {
  if (candidate) return items.some((item) => isSceneActionDuplicate(item, candidate));
  // The check gives the same answer both ways round, so comparing each item with the later ones
  // covers all pairs.
  return items.some((item, index) => items.slice(index + 1).some((later) => isSceneActionDuplicate(item, later)));
}

/**
 * On a clash the same array comes back, so a caller can tell by identity that nothing was added.
 */
export const appendSceneAction = (items: SceneActionDraft[], action: SceneActionDraft) => (hasSceneActionDuplicate(items, action) ? items : [...items, action]);

/** A line of an action's card; an empty one is not shown. */
export function sceneActionDisplayText(value: unknown): string {
  const text = toText(value);
  // The dashes that readDraft puts in for a missing title or subtitle count as empty.
  return text === '--' ? '' : text;
}
