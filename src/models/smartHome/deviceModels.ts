/*
 * Finds the pictures and drawing hints of a device model by its code, and tells from a model's
 * record how it joins the network, whether it is a star charging pile and whether it needs a room.
 * Model codes are normalized before the lookup, while factories and types are compared in their
 * own folded forms. Where the factory doesn't settle the network kind, the type registry does.
 */
import { isRecord, type Loose } from '@/lib/read';
import { isMissing, toText } from '@/lib/text';
import { getSmartHomeNetConfigKind } from './deviceRegistry';
import type { SmartHomePicture } from './pictures';

/**
 * Only `image` is required; a missing optional field means that the model has no such variant.
 */
export type SmartHomeDeviceModel = {
  image: SmartHomePicture;
  /**
   * A model fills one pair: on and off, or normal and alarm. For door sensors "on" is the open
   * door.
   */
  stateImages?: { on?: SmartHomePicture; off?: SmartHomePicture; normal?: SmartHomePicture; alarm?: SmartHomePicture };
  /** Drawn over the picture while the state lasts. */
  overlayImages?: { alarm: SmartHomePicture };
  unitImages?: { celsius: SmartHomePicture; fahrenheit: SmartHomePicture };
  detailImage?: SmartHomePicture;
  /** What the detail page draws over the detail picture. */
  screenKind?: 'temperatureHumidity';
  /** The picture opens and closes with the curtain. */
  supportsCurtainMask?: boolean;
};

/**
 * The order of the arguments matters: the picture for "on" comes first, so door sensors pass the
 * open one before the closed one.
 */
const switched = (on: SmartHomePicture, off: SmartHomePicture) => ({ on, off });
/**
 * Both states share one picture, so the alarm shows only through the overlay.
 */
const smokeDetector = (image: SmartHomePicture): SmartHomeDeviceModel => ({
  image,
  stateImages: { normal: image, alarm: image },
  overlayImages: { alarm: 'smoke-detector-alarm-overlay' },
});

/**
 * One object stands under two codes, so a change here reaches both.
 */
const shellyLightSwitch: SmartHomeDeviceModel = {
  image: 'smart-light-switch-shelly-on',
  stateImages: switched('smart-light-switch-shelly-on', 'smart-light-switch-shelly-off'),
};
const ownCharger: SmartHomeDeviceModel = { image: 'charging-pile-lumora' };
const zedoduriveCharger: SmartHomeDeviceModel = { image: 'charging-pile-zedodurive' };

/**
 * Keys must be written as `normalizeDeviceModel` leaves a code: lower case, half width, no blanks,
 * but with hyphens and underscores kept. A key with a capital letter would never be found.
 */
const models = new Map<string, SmartHomeDeviceModel>([
  [
    'device_model_0001',
    {
      image: 'smart-circuit-breaker-polycent-on',
      stateImages: switched('smart-circuit-breaker-polycent-on', 'smart-circuit-breaker-polycent-off'),
    },
  ],
  ['device_model_0004', { image: 'yscamera-ezviz' }],
  [
    'device_model_0006',
    { image: 'door-window-sensor-aqara-closed', stateImages: switched('door-window-sensor-aqara-open', 'door-window-sensor-aqara-closed') },
  ],
  ['device_model_0013', { image: 'mgcc-dusun' }],
  ['mc', { image: 'magnetic-door-sensor-tuya-closed', stateImages: switched('magnetic-door-sensor-tuya-open', 'magnetic-door-sensor-tuya-closed') }],
  [
    'shellyh&t',
    {
      image: 'temperature-humidity-sensor-shelly-celsius',
      unitImages: { celsius: 'temperature-humidity-sensor-shelly-celsius', fahrenheit: 'temperature-humidity-sensor-shelly-fahrenheit' },
      detailImage: 'temperature-humidity-sensor-shelly-detail',
      screenKind: 'temperatureHumidity',
    },
  ],
  [
    'shellywl',
    {
      image: 'water-immersion-sensor-shelly-normal',
      stateImages: { normal: 'water-immersion-sensor-shelly-normal', alarm: 'water-immersion-sensor-shelly-alarm' },
    },
  ],
  ['shellyms', { image: 'human-body-induction-sensor-shelly' }],
  ['shellyls', shellyLightSwitch],
  ['shellysd', smokeDetector('smoke-detector-shelly')],
  ['shellycover', { image: 'smart-window-curtain-shelly', supportsCurtainMask: true }],
  ['shellyrollingshutter', { image: 'smart-curtain-shelly', supportsCurtainMask: true }],
  ['smartsocket', { image: 'smart-socket-shelly-on', stateImages: switched('smart-socket-shelly-on', 'smart-socket-shelly-off') }],
  ['shellysmartls', shellyLightSwitch],
  ['meter', { image: 'meter-shelly' }],
  ['zoz', zedoduriveCharger],
  ['ue2-p7-7kw', zedoduriveCharger],
  ['lm-evc-p7-e', ownCharger],
  ['lm-evc-p11-e', ownCharger],
  ['lm-evc-p22-e', ownCharger],
  ['lm-evc-a40-n', ownCharger],
  ['lm-evc-a48-n', ownCharger],
  ['startcharge', { image: 'charging-pile-start-charge' }],
  ['lumo_r-node_01', { image: 'smart-panel-lumora' }],
  ['c1-w', { image: 'carbon-monoxide-alarm-tuya' }],
  ['foxcharge', { image: 'default-model' }],
  ['hs2wd-e-eu', { image: 'smart-siren-tuya-normal', stateImages: { normal: 'smart-siren-tuya-normal', alarm: 'smart-siren-tuya-alarm' } }],
  ['s1-w', smokeDetector('smoke-detector-tuya')],
]);

/** Makers write the same code in full-width letters, in capitals and with blanks. */
const normalizeDeviceModel = (code: unknown) => toText(code).normalize('NFKC').toLowerCase().replace(/\s/g, '');

/**
 * 'Shelly H&T' becomes 'shellyh&t' and is found; an unknown code gives undefined, so the caller
 * needs a picture of its own.
 */
export const findSmartHomeDeviceModel = (code: unknown) => models.get(normalizeDeviceModel(code));

/**
 * Looser than the folding of model codes, as hyphens and underscores go, too: 'Charging_Pile'
 * becomes 'chargingpile'. Lists compared with the result must be spelled that way.
 */
const foldCode = (code: unknown) =>
  toText(code)
    .toLowerCase()
    .replace(/[\s_-]/g, '');

/**
 * Only null or undefined passes on to the next field; an empty text in the first one ends the
 * search.
 */
const readFactory = ({ deviceFactoryDict, deviceFactory, factory }: Loose) => deviceFactoryDict ?? deviceFactory ?? factory;

/**
 * Compared in lower case only, so the underscores have to stay in this list.
 */
const shellyFactories = ['0011', 'device_factory_0011', 'shelly'];
/**
 * Compared after `foldCode`, so 'device_factory_0013' has to stand here without its underscores.
 */
const starChargeFactories = ['0013', 'devicefactory0013'];

/** How the add-device wizard brings a model into the network. */
export function getSmartHomeModelNetConfigKind(model: Loose) {
  // The factory counts before the type: a socket of this maker gets 'shellyBle', not the
  // 'socketWifi' of its type.
  if (shellyFactories.includes(toText(readFactory(model)).toLowerCase())) return 'shellyBle';
  return getSmartHomeNetConfigKind(model.deviceType ?? model.deviceTypeDict);
}

/**
 * Takes any value; what is not a record is simply no such model.
 */
export const isStarChargingPileModel = (model: unknown) => isRecord(model) && starChargeFactories.includes(foldCode(readFactory(model)));

const typesWithoutRoom = ['meter', '电表', 'chargingpile', '充电桩'];

export function smartHomeModelUsesRoom(model: Loose | null | undefined): boolean {
  // Without a model nothing speaks against a room, so the answer is yes.
  if (isMissing(model)) return true;
  // One matching field is enough, so a type known only by its name, such as 电表, rules the room out
  // as well.
  return ![model.deviceType, model.deviceTypeDict, model.deviceTypeName].some((type) => typesWithoutRoom.includes(foldCode(type)));
}
