import { firstText, readNumber, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';

/** Devices and service write the same thing in many ways. What is meant is read here, for all who ask. */

export type OnOff = 0 | 1;

type Words = Record<'on' | 'off', readonly string[]>;

const join = (...parts: Words[]): Words => ({ on: parts.flatMap(({ on }) => on), off: parts.flatMap(({ off }) => off) });

const switched: Words = { on: ['on', '开', '开启', '打开', '已开启'], off: ['off', '关', '关闭', '已关闭'] };
const circuit: Words = { on: ['合', '合闸'], off: ['分', '分闸'] };
const flag: Words = { on: ['true'], off: ['false'] };
const door: Words = { on: ['open', 'opened', '已打开'], off: ['close', 'closed'] };

/** The words that count in a place, beside the numbers 1 and 0. */
export const onOffWords = {
  /** What a press flips. "Closed" tells nothing of it: a closed breaker is on, a closed door is not. */
  switch: join(switched, circuit),
  /** Whether a device has followed. */
  confirmation: join(switched, circuit, flag),
  /** The pictures of switches, doors and windows. */
  picture: join(switched, circuit, flag, door, { on: ['yes'], off: ['no', '断开'] }),
  /** Curtains that are drawn together ("合") are no open ones. */
  curtain: join(switched, flag, door),
};

/** Whether a state is "on": 1 or 0, and null for what says neither. */
export function readOnOff(value: unknown, words: Words = onOffWords.switch): OnOff | null {
  const text = toText(value).toLowerCase();
  const number = readNumber(text);
  if (number === 0 || number === 1) return number;
  if (words.off.includes(text)) return 0;
  return words.on.includes(text) ? 1 : null;
}

/** For devices that tell their switch by numbers only: 0 is off, and any other is on. */
export function normalizeSwitchValue(value: unknown): OnOff | null {
  const number = parseFloat(toText(value));
  return Number.isNaN(number) ? null : number === 0 ? 0 : 1;
}

const naming = ['configId', 'pointId', 'pointName', 'pointType', 'pointTypeName', 'labelI18nKey', 'attr', 'displayName', 'name', 'label', 'field', 'type'];

/** Everything that may tell what a point is about, in lower case. */
export const readPointIdentity = (point: Loose) =>
  naming
    .map((name) => toText(point[name]))
    .filter(Boolean)
    .join(' ')
    .toLowerCase();

/** How the names of a point speak of it. */
export const pointTopics = {
  switch: /switch|onoff|on_off|socketstatus|开关|通断|合分|分合/,
  /** Switches whose numbers are told in words; a socket's are not. */
  wordedSwitch: /switch|onoff|on_off|开关|通断|合分/,
  switchOn: /switchon|switch_on|statuson|_on$|开启|打开|合闸/,
  switchOff: /switchoff|switch_off|statusoff|_off$|关闭|分闸/,
  breaker: /breaker|断路器|合分/,
  battery: /battery|电池/,
  curtain: /curtain|rolling|shutter|cover|shade|onoff|openstatus|switch|position|percent|窗帘|卷帘|开关|开合|开度|状态/,
};

export const isAbout = (topic: keyof typeof pointTopics, point: Loose) => pointTopics[topic].test(readPointIdentity(point));

/** Whether any of the words stands in the names of a point. */
export function speaksOf(point: Loose, words: readonly string[]): boolean {
  const identity = readPointIdentity(point);
  return words.some((word) => identity.includes(word.toLowerCase()));
}

/** The id under which the service keeps a point's values. */
export const readPointConfigId = ({ configId, pointId, attr, field, labelI18nKey }: Loose) => firstText(configId, pointId, attr, field, labelI18nKey);

/** The id of the point that a record names, be it a point or a device. */
export const readPointField = ({ actionItemField, field, attr, configId, pointId }: Loose) => firstText(actionItemField, field, attr, configId, pointId);

/** The id through which a point is commanded. */
export const readCommandId = (point: Loose) => readPointField(point) || firstText(point.controlType, point.ctrlType, point.commandType);

/** The same for a point that is known for what it does: there its own field comes first. */
export const readKnownCommandId = (point: Loose) => firstText(point.field, readCommandId(point));
