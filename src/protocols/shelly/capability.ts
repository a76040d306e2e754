/*
 * Sorts a device by the names before the colon in its component keys. The keys shrink to a set of
 * lowercase types, the flags come from that set, and the kind is chosen from the flags. Keys and
 * types are returned as well, so callers can look past the single kind.
 */
import { readRecords } from '@/lib/read';
import { toText } from '@/lib/text';

export type ShellyCapability = {
  kind: 'temperatureHumiditySensor' | 'meter' | 'switch' | 'sensor' | 'unknown';
  componentKeys: string[];
  componentTypes: string[];
  hasSwitch: boolean;
  hasMeter: boolean;
  hasTemperature: boolean;
  hasHumidity: boolean;
  hasSensor: boolean;
};

const meters = ['em', 'em1', 'pm1', 'pm', 'voltmeter'];
const sensors = ['input', 'smoke', 'flood', 'illuminance', 'motion', 'gas', 'co', 'cover'];

/** The keys of a device's components, such as "switch:0". */
export const getShellyComponentKeys = (components: unknown): string[] =>
  readRecords(components)
    .map(({ key }) => toText(key))
    .filter(Boolean);

/** What a device is, by its components. */
export function resolveShellyCapability(components: unknown): ShellyCapability {
  const componentKeys = getShellyComponentKeys(components);
  // "switch:0" and "switch:1" both become "switch"; a key without a colon counts whole.
  const types = new Set(componentKeys.map((key) => key.split(':')[0]!.toLowerCase()));
  const has = (...names: string[]) => names.some((name) => types.has(name));
  const found = {
    hasSwitch: has('switch'),
    hasMeter: has(...meters),
    hasTemperature: has('temperature'),
    hasHumidity: has('humidity'),
    hasSensor: has(...sensors),
  };
  // The first match wins: "switch:0" with "em:0" gives 'meter', while hasSwitch stays true. A lone
  // "temperature:0" gives 'sensor' although hasSensor is false.
  const getKind = () => {
    if (found.hasTemperature && found.hasHumidity) return 'temperatureHumiditySensor';
    if (found.hasMeter) return 'meter';
    if (found.hasSwitch) return 'switch';
    return found.hasSensor || found.hasTemperature || found.hasHumidity ? 'sensor' : 'unknown';
  };
  return { kind: getKind(), componentKeys, componentTypes: [...types], ...found };
}
