import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import type { Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { actionItemValue, findMeasureText, getActionItems, isBatteryActionItem } from '@/models/smartHome/actionItems';
import { isHumidity, isTemperature } from '@/models/smartHome/histories';
import { readPointIdentity } from '@/models/smartHome/points';

type Measure = 'temperature' | 'humidity';

const fields: Record<Measure, string[]> = {
  temperature: ['temperature', 'temp', 'temperatureValue'],
  humidity: ['humidity', 'humidityValue'],
};

/** What a point measures; where its names speak of both, the unit decides. */
function getMeasure(item: Loose): Measure | null {
  const identity = readPointIdentity(item);
  const [isWarmth, isDamp] = [isTemperature(identity), isHumidity(identity)];
  if (isWarmth && isDamp) return toText(item.unit).includes('%') ? 'humidity' : 'temperature';
  return isWarmth ? 'temperature' : isDamp ? 'humidity' : null;
}

/** What the sensor's own screen shows. */
export function resolveTemperatureHumidityScreenData(deviceInfo: Loose, deviceAttrInfo: Loose): Record<Measure, string> {
  const sources = [deviceInfo, deviceAttrInfo];
  const read = (measure: Measure) =>
    findMeasureText(sources, fields[measure], []) ||
    sources
      .flatMap((source) => getActionItems(source))
      .filter((item) => getMeasure(item) === measure)
      .map((item) => actionItemValue(item))
      .find(Boolean) ||
    DEVICE_EMPTY_TEXT;
  return { temperature: read('temperature'), humidity: read('humidity') };
}

/** A battery is told in "%" as well, and is no humidity. */
export const isBatteryRow = (row: Loose) => isBatteryActionItem(row);

export function splitMeasureValue(value: string): { numberText: string; unitText: string } {
  const text = value.trim() || DEVICE_EMPTY_TEXT;
  const [, number, unit = ''] = /^(-?\d+(?:\.\d+)?)(.*)$/s.exec(text) ?? [];
  return number === undefined ? { numberText: text, unitText: '' } : { numberText: number, unitText: unit.trim() };
}

/** The lit segments of each character: a at the top, then clockwise, g in the middle. */
export const litSegments: Readonly<Record<string, string>> = {
  '0': 'abcdef',
  '1': 'bc',
  '2': 'abdeg',
  '3': 'abcdg',
  '4': 'bcfg',
  '5': 'acdfg',
  '6': 'acdefg',
  '7': 'abc',
  '8': 'abcdefg',
  '9': 'abcdfg',
  '-': 'g',
};
