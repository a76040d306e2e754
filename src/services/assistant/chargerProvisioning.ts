import { isRecord, type Loose } from '@/lib/read';

/** What a hosted page may ask of a charger's set-up. */
export const CHARGER_PROVISIONING_CAPABILITY = 'quon.charger.provision.zoz.v1';

export type BluetoothDeviceSelection = { id: string; name: string };

/** A hosted page's wish to put a charger on the Wi-Fi. All of it goes back to the page's service with every call. */
export type ChargerProvisioningRequest = {
  protocolVersion: 1;
  sessionId: string;
  activityId: string;
  interactionId: string;
  revision: number;
  capabilityId: typeof CHARGER_PROVISIONING_CAPABILITY;
  /** The label is for the user. */
  target: { label: string; reference: string };
  challenge: string;
  expiresAt: string;
};

/** The one charger that the service has confirmed. */
export type ChargerProvisioningTarget = {
  serialNumber: string;
  bluetoothDevice: BluetoothDeviceSelection;
  modelId: string;
  manufacturerId: string;
  deviceType: string;
  frontSystemType: string;
  hostProfile: string;
};

const isMatch = (value: unknown, pattern: RegExp): value is string => typeof value === 'string' && pattern.test(value);

export const isReference = (value: unknown): value is string => isMatch(value, /^[\w-]{43}$/);
const isId = (value: unknown): value is string => isMatch(value, /^[\w-]{1,128}$/);

export function hasExactKeys(value: unknown, keys: readonly string[]): value is Loose {
  return isRecord(value) && Object.keys(value).length === keys.length && keys.every((key) => Object.hasOwn(value, key));
}

/** Seconds, at most three digits of fractions, and "Z"; a day that the calendar has. */
function isInstant(value: unknown): value is string {
  if (!isMatch(value, /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d{1,3})?Z$/)) return false;
  const time = Date.parse(value);
  return Number.isFinite(time) && new Date(time).toISOString().slice(0, 19) === value.slice(0, 19);
}

const requestKeys = ['protocolVersion', 'sessionId', 'activityId', 'interactionId', 'revision', 'capabilityId', 'target', 'challenge', 'expiresAt'];

/** A page's request, field by field; null when anything in it is not as agreed. */
export function parseChargerProvisioningRequest(value: unknown): ChargerProvisioningRequest | null {
  if (!hasExactKeys(value, requestKeys)) return null;
  const { protocolVersion, sessionId, activityId, interactionId, revision, capabilityId, target, challenge, expiresAt } = value;
  if (protocolVersion !== 1 || capabilityId !== CHARGER_PROVISIONING_CAPABILITY) return null;
  if (!isId(sessionId) || !isId(activityId) || !isId(interactionId) || !isReference(challenge) || !isInstant(expiresAt)) return null;
  if (!Number.isSafeInteger(revision) || (revision as number) < 1) return null;
  if (!hasExactKeys(target, ['label', 'reference'])) return null;
  const { label, reference } = target;
  if (typeof label !== 'string' || label === '' || [...label].length > 120 || !isId(reference)) return null;
  return {
    protocolVersion,
    sessionId,
    activityId,
    interactionId,
    revision: revision as number,
    capabilityId,
    target: { label, reference },
    challenge,
    expiresAt,
  };
}

const controls = /[\u0000-\u001f\u007f-\u009f]/;

/** A Bluetooth device that was chosen; null when its id or name is none. */
export function parseBluetoothDeviceSelection(value: unknown): BluetoothDeviceSelection | null {
  if (!isRecord(value)) return null;
  const { id, name } = value;
  if (typeof id !== 'string' || id === '' || id.length > 128 || /\s/.test(id) || controls.test(id)) return null;
  if (typeof name !== 'string' || name.length > 120 || controls.test(name)) return null;
  return { id, name };
}
