/*
 * Chooses the picture and the state that stand for a device. Values are looked up under several
 * names, in the detail record first and then in the device, and the model found that way offers
 * the pictures. The cases are then tried in a fixed order: the picture for the detail page, the
 * alarm, the switch and at last the plain picture. A device of unknown model gets a general
 * picture instead.
 */
import { isEmpty, isRecord, readRecords, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { findSmartHomeDeviceModel } from './deviceModels';
import { resolveSmartHomeDeviceTypeId } from './deviceRegistry';
import { deviceImageByKind, type SmartHomePicture } from './pictures';
import { onOffWords, readOnOff } from './points';
import { readPoints } from './records';

export type SmartHomeDeviceVisual = {
  image: SmartHomePicture;
  /** Drawn over the picture. */
  overlayImage?: SmartHomePicture;
  /**
   * 'default' also covers a switch whose position could not be read.
   */
  state: 'detail' | 'alarm' | 'normal' | 'on' | 'off' | 'default';
  typeId: string;
  screenKind?: 'temperatureHumidity';
  supportsCurtainMask: boolean;
};

export type SmartHomeVisualOptions = {
  /** Where the picture is shown. */
  context?: 'card' | 'list' | 'detail';
  /** The user's unit, "℃" or "℉". */
  temperatureUnit?: string | null;
};

type Source = Loose | null | undefined;

const pointNames = ['configId', 'pointType', 'pointId', 'field', 'attr', 'labelI18nKey'];

/**
 * A field of the record wins over `realData`, and both win over points. Blank values are passed
 * over at every step, so an empty `onOffStatus` does not hide a measured `switchStatus` of '合'.
 * Among fields the order of the names decides, among points the order of the points.
 */
function pickFrom(source: Loose, names: string[]): unknown {
  const readField = (record: Loose) => names.map((name) => record[name]).find((value) => !isEmpty(value));
  const own = readField(source) ?? (isRecord(source.realData) ? readField(source.realData) : undefined);
  if (own !== undefined) return own;
  return readRecords(readPoints(source))
    .filter((point) => pointNames.some((name) => names.includes(point[name] as string)))
    .map(({ value, originalValue }) => (isEmpty(value) ? originalValue : value))
    .find((value) => !isEmpty(value));
}

/** The first value under one of the names: a field, a measurement or a point, one source after the other. */
function pickVisualValue(sources: Source[], ...names: string[]): unknown {
  // The next source is asked only when this one has nothing under any name, so a `status` in the
  // detail beats an `onOffStatus` in the device.
  for (const source of sources) {
    const value = isRecord(source) ? pickFrom(source, names) : undefined;
    if (value !== undefined) return value;
  }
  return undefined;
}

const readModel = (sources: Source[]) => findSmartHomeDeviceModel(pickVisualValue(sources, 'deviceModel', 'deviceModelName'));

const alarmWords = ['1', 'true', 'yes', 'alarm', 'warn', 'warning', 'abnormal', '告警', '报警', '异常'];

function isAlarmActive(sources: Source[]): boolean {
  // One value alone is judged: an `alarmStatus` of 'normal' ends the search, and a `status` beside
  // it goes unread.
  const value = pickVisualValue(sources, 'alarmStatus', 'alarmState', 'status', 'smokeStatus', 'smokeAlarm', 'waterLeak');
  return alarmWords.includes(toText(value).toLowerCase());
}

const switchFields = ['onOffStatus', 'socketStatus', 'switchStatus', 'switchState', 'powerStatus', 'openStatus', 'contactStatus', 'status'];

function readSwitch(sources: Source[]): 'on' | 'off' | undefined {
  // With the picture words 'open' counts as on, so the "on" picture of a door sensor is the open
  // door. Unclear words give undefined, which leaves the choice to the caller.
  const state = readOnOff(pickVisualValue(sources, ...switchFields), onOffWords.picture);
  return state === null ? undefined : state === 1 ? 'on' : 'off';
}

const isFahrenheit = (unit: unknown) => ['f', '℉', '°f', 'fahrenheit', '华氏度'].includes(toText(unit).toLowerCase());

/** Their pictures look switched off until the state is known. */
const offUntilKnown = ['smartSocket', 'smartLightSwitch', 'lightSmartController', 'smartCircuitBreaker'];

/** The picture of a device in its present state; the detail record is searched before the device. */
export function resolveSmartHomeDeviceVisual(device: Source, detail?: Source, options: SmartHomeVisualOptions = {}): SmartHomeDeviceVisual {
  const { context, temperatureUnit } = options;
  const sources = [detail, device];
  const typeId = resolveSmartHomeDeviceTypeId(pickVisualValue(sources, 'deviceTypeId', 'devTypeId', 'typeId', 'deviceType'));
  const model = readModel(sources);
  const about = { typeId, supportsCurtainMask: model?.supportsCurtainMask === true };
  if (!model) return { ...about, image: typeId === 'smartLock' ? 'smart-door-lock' : deviceImageByKind.default, state: 'default' };

  const { stateImages = {}, unitImages } = model;
  // A missing or unknown unit gives the Celsius picture.
  const image = unitImages ? unitImages[isFahrenheit(temperatureUnit) ? 'fahrenheit' : 'celsius'] : model.image;
  // Stands before alarm and switch, so a model with such a picture shows neither of them on the
  // detail page.
  if (model.detailImage && context === 'detail') {
    return { ...about, image: model.detailImage, state: 'detail', ...(model.screenKind && { screenKind: model.screenKind }) };
  }
  if (stateImages.alarm) {
    // Silence counts as normal too: a smoke detector without any status is 'normal', not
    // 'default'.
    if (!isAlarmActive(sources)) return { ...about, image: stateImages.normal ?? image, state: 'normal' };
    return { ...about, image: stateImages.alarm, state: 'alarm', ...(model.overlayImages && { overlayImage: model.overlayImages.alarm }) };
  }
  if (stateImages.on || stateImages.off) {
    // An unread breaker is drawn as off on a card or its page. In a list, or without a context, it
    // falls through to the plain picture.
    const isOffAssumed = (context === 'card' || context === 'detail') && offUntilKnown.includes(typeId) && stateImages.off;
    const state = readSwitch(sources) ?? (isOffAssumed ? 'off' : undefined);
    // Where the model lacks a picture for this state, the plain one is shown, but the state is
    // still reported.
    if (state) return { ...about, image: stateImages[state] ?? image, state };
  }
  return { ...about, image, state: 'default' };
}

/** The picture of the device's own model; nothing when there is none, and the type's picture should stand in. */
export function resolveSmartHomeDeviceModelVisual(device: Source, options?: SmartHomeVisualOptions): SmartHomeDeviceVisual | undefined {
  const model = readModel([device]);
  return model && model.image !== deviceImageByKind.default ? resolveSmartHomeDeviceVisual(device, undefined, options) : undefined;
}

/** The model's picture whatever its state. */
export const resolveSmartHomeDeviceDefaultImage = (device: Source): SmartHomePicture => readModel([device])?.image ?? deviceImageByKind.default;
