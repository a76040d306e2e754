import { firstText, isRecord, parseRecord, readNumber, readRecords, type Loose } from '@/lib/read';
import { isMissing, toText } from '@/lib/text';
import { isAbout, readCommandId, readKnownCommandId, readOnOff, readPointField, readPointIdentity, type OnOff } from '@/models/smartHome/points';
import { flattenObjects, readPoints } from '@/models/smartHome/records';
import type { SmartHomeControlPayload } from '@/services/api/smartHome';

/** What one press of a switch commands. */
export type SmartHomeControlCommand = { actionItemField: string; value: string; nextOnOffStatus: OnOff };

/** A request to the service, and what the device should show afterwards. */
export type SmartHomeControlPlan = SmartHomeControlPayload & { homeId: string; deviceId: string; nextOnOffStatus: number };

const isSwitchPoint = (point: Loose) => isAbout('switch', point);
const isSwitchPointFor = (target: OnOff, point: Loose) => isAbout(target === 1 ? 'switchOn' : 'switchOff', point);

function readOnOffStatus(source: Loose): OnOff | null {
  const points = [source.actionItem, source.actionItemValue].map((list) => flattenObjects(list).find(isSwitchPoint));
  const candidates = [source.onOffStatus, source.switchStatus, source.statusValue, ...points.flatMap((point) => [point?.value, point?.originalValue])];
  return readOnOff(candidates.find((value) => !isMissing(value)));
}

/** Whether a device is on; the device record decides before the detail record. */
export function resolveDeviceOnOffStatus(...sources: (Loose | null | undefined)[]): OnOff | null {
  for (const source of sources) {
    const status = source ? readOnOffStatus(source) : null;
    if (status !== null) return status;
  }
  return null;
}

const getOpposite = (status: OnOff | null): OnOff => (status === 1 ? 0 : 1);

/** Some points serve one way only, and say so by the socket's own field or by their label. */
function isNamedFor(target: OnOff, { configId, field, labelI18nKey }: Loose): boolean {
  const isSocketField = toText(configId) === 'smartSocket_socketStatus_yk' && toText(field) === (target === 1 ? 'socketStatusOn' : 'socketStatusOff');
  return (
    isSocketField ||
    toText(labelI18nKey)
      .toLowerCase()
      .endsWith(target === 1 ? '_on' : '_off')
  );
}

/** The command that flips a device, found among the points that it can be commanded through. */
export function resolveSwitchControlCommand(device: Loose | null | undefined, detail: Loose | null | undefined): SmartHomeControlCommand | null {
  const target = getOpposite(resolveDeviceOnOffStatus(device, detail));
  const points = flattenObjects([detail?.actionItem, detail?.actionItemValue]);

  // Much else of a device can be turned on or set, such as a lamp's night light or brightness: what is called a switch goes before it.
  const controls = points.filter(readCommandId);
  const switches = controls.filter(isSwitchPoint);
  const named = points.filter((point) => isNamedFor(target, point));
  const namedPoint = named.find(isSwitchPoint) ?? (switches.length === 0 ? named[0] : undefined);
  const others = controls.filter(({ itemAction }) => toText(itemAction).toUpperCase() === 'CONTROL');
  const candidates = [...switches, ...others];
  const point = namedPoint ?? candidates.find((candidate) => isSwitchPointFor(target, candidate)) ?? candidates[0] ?? controls[0];
  if (!point) return null;

  // What a point that serves both ways holds may be the present state: sending it would change nothing.
  const isOneWay = isSwitchPointFor(target, point) && !isSwitchPointFor(getOpposite(target), point) && !/on_?off/.test(readPointIdentity(point));
  const ownValue = namedPoint || isOneWay ? firstText(parseRecord(point.extInfo).value, point.value, point.originalValue) : '';
  return {
    actionItemField: namedPoint ? readKnownCommandId(namedPoint) : readCommandId(point),
    value: ownValue || String(target),
    nextOnOffStatus: target,
  };
}

function resolveActionItemField(sources: Loose[]): string {
  const own = sources.map(readPointField).find(Boolean);
  if (own) return own;
  const point = flattenObjects(sources).find(isSwitchPoint);
  return (point && readCommandId(point)) || 'switch';
}

const toCommandNumber = (value: unknown) => readNumber(typeof value === 'boolean' ? Number(value) : toText(value));

type ControlRequest = {
  siteId: unknown;
  deviceId?: unknown;
  deviceInfo?: Loose | null;
  deviceAttrInfo?: Loose | null;
  command?: { actionItemField?: unknown; value?: unknown; nextOnOffStatus?: unknown } | null;
};

/** What carries out a command, or flips the device when the command names no value. */
export function buildSmartHomeDeviceControlPayload({ siteId, deviceId, deviceInfo, deviceAttrInfo, command }: ControlRequest): SmartHomeControlPlan | null {
  const homeId = toText(siteId);
  const device = firstText(deviceInfo?.deviceId, deviceInfo?.id, deviceId);
  if (!homeId || !device) return null;
  const value = toCommandNumber(command?.value) ?? getOpposite(resolveDeviceOnOffStatus(deviceInfo, deviceAttrInfo));
  return {
    homeId,
    deviceId: device,
    actionItemField: toText(command?.actionItemField) || resolveActionItemField([deviceInfo, deviceAttrInfo].filter(isRecord)),
    value,
    nextOnOffStatus: toCommandNumber(command?.nextOnOffStatus) ?? value,
  };
}

/** The point on a device's own list that shows its switch. */
export const findLabelledSwitch = (...sources: (Loose | null | undefined)[]) =>
  sources.flatMap((source) => readRecords(source && readPoints(source))).find(isSwitchPoint);

/** The short word for a device's switch. "开", "关", "合" and "分" are keys of the smart-home texts. */
export function resolveSwitchStatusLabel(device: Loose | null | undefined, detail?: Loose | null): string {
  const typeCode = device?.devTypeId ?? device?.deviceTypeId ?? detail?.devTypeId ?? detail?.deviceTypeId;
  const [off, on] = String(typeCode ?? '').toLowerCase() === 'smartcircuitbreaker' ? ['分', '合'] : ['关', '开'];
  const point = findLabelledSwitch(device, detail);
  const shown = toText(point?.valueShow);
  if (shown) return shown;
  const status = device?.onOffStatus ?? detail?.onOffStatus ?? point?.value ?? point?.originalValue;
  const state = readOnOff(status);
  if (state === null) return toText(status);
  return state === 1 ? on! : off!;
}
