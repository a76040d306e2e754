/*
 * Finds a room's climate sensor and turns its raw values into two texts. The same reading path
 * serves both measures, steered by a predicate that recognises the name of a point.
 */
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { firstText, isRecord, type Loose } from '@/lib/read';
import { isMissing, toText } from '@/lib/text';
import { resolveSmartHomeDeviceTypeId } from '@/models/smartHome/deviceRegistry';
import { isSmartHomeDeviceOffline } from '@/models/smartHome/deviceRoute';
import { isHumidity, isTemperature } from '@/models/smartHome/histories';
import { readPointIdentity } from '@/models/smartHome/points';

function isTemperatureHumidityDevice({ deviceTypeId, devTypeId, deviceTypeName }: Loose): boolean {
  // The type name is a second way in, for devices whose id does not resolve to the sensor type.
  return resolveSmartHomeDeviceTypeId(deviceTypeId ?? devTypeId) === 'temperatureHumiditySensor' || toText(deviceTypeName).includes('温湿度');
}

function realDataMetricText(entry: unknown): string {
  if (!isRecord(entry)) return toText(entry);
  // A ready text is taken whole, without adding the unit.
  const shown = firstText(entry.displayValue, entry.valueShow);
  if (shown) return shown;
  const value = toText([entry.dataValue, entry.value, entry.originalValue].find((one) => !isMissing(one)));
  // No value gives an empty text rather than a lone unit, so that the caller can put its
  // placeholder there.
  return value && `${value}${toText(entry.unit)}`;
}

/**
 * Values come as a list, matched by point identity, or as an object, matched by key. Only the
 * first match is read.
 */
function resolveClimateMetricValue({ realData }: Loose, matches: (identity: string) => boolean): string {
  if (Array.isArray(realData)) {
    return realDataMetricText(realData.find((entry) => isRecord(entry) && matches(readPointIdentity(entry))));
  }
  return isRecord(realData) ? realDataMetricText(Object.entries(realData).find(([name]) => matches(name))?.[1]) : '';
}

/** What the room's first climate sensor measures; null in a room without one. */
export function resolveRoomClimateSummary(devices: readonly Loose[]): { temperature: string; humidity: string } | null {
  const sensor = devices.find(isTemperatureHumidityDevice);
  if (!sensor) return null;
  // An offline sensor gives placeholders even if it still carries values, and no later sensor
  // steps in for it.
  const read = (matches: (identity: string) => boolean) =>
    (!isSmartHomeDeviceOffline(sensor) && resolveClimateMetricValue(sensor, matches)) || DEVICE_EMPTY_TEXT;
  return { temperature: read(isTemperature), humidity: read(isHumidity) };
}
