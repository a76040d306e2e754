/*
 * Checks the untyped payload of a page's request and turns it into a navigation target, or null
 * when a field does not fit.
 */
import type { Loose } from '@/lib/read';
import { hasExactKeys } from '@/services/assistant/chargerProvisioning';

export type DeviceNavigationTarget = { deviceId: string; homeId: string };

const controls = /[\u0000-\u001f\u007f-\u009f]/;

/**
 * Counts code points, so 128 characters of two UTF-16 units each still pass. Blanks at either end
 * refuse the id; they are not trimmed off.
 */
function isNavigationId(value: unknown): value is string {
  return typeof value === 'string' && value !== '' && value === value.trim() && [...value].length <= 128 && !controls.test(value);
}

/** The target of a page's request: exactly these fields, each a valid id. */
function readTarget<Key extends string>(value: unknown, keys: readonly Key[]): Record<Key, string> | null {
  if (!hasExactKeys(value, keys) || !keys.every((key) => isNavigationId((value as Loose)[key]))) return null;
  return Object.fromEntries(keys.map((key) => [key, value[key]])) as Record<Key, string>;
}

export const parseChargerNavigationTarget = (value: unknown): DeviceNavigationTarget | null => readTarget(value, ['deviceId', 'homeId']);

/**
 * The same function object, so a change to the charger's fields changes the camera's too.
 */
export const parseCameraNavigationTarget = parseChargerNavigationTarget;

export const parseCameraDetailNavigationTarget = (value: unknown) => readTarget(value, ['deviceId', 'homeId', 'deviceName']);

/** Also for the list of a site's cameras. */
export const parseElectricityPriceNavigationTarget = (value: unknown) => readTarget(value, ['homeId']);
