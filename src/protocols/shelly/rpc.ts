import { isRecord, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';

export type ShellyRpcRequest = { id: number; src: 'quon-app'; method: string; params?: Loose };

/** An answer is whatever JSON object or list the device sends. */
export type ShellyRpcResponse = { id?: unknown; result?: unknown; params?: unknown; error?: unknown };

let nextId = 1;

function createShellyRpcRequest(method: string, params?: Loose, id: number = nextId++): ShellyRpcRequest {
  return { id, src: 'quon-app', method, ...(params && { params }) };
}

export const encodeShellyRpcRequest = (request: ShellyRpcRequest): string => JSON.stringify(request);

export function decodeShellyRpcResponse(text: string): ShellyRpcResponse {
  const value: unknown = JSON.parse(text);
  if (typeof value !== 'object' || value === null) throw new Error('Invalid Shelly RPC response');
  return value;
}

/** What the device answered; some firmware calls it `params`. Throws in the device's own words when it refused. */
export function getShellyRpcResult(response: ShellyRpcResponse): unknown {
  const { error } = response;
  if (error) {
    const { code, message } = isRecord(error) ? error : {};
    throw new Error(toText(message) || `Shelly RPC error: ${toText(code)}`);
  }
  if ('result' in response) return response.result;
  if ('params' in response) return response.params;
  throw new Error('Shelly RPC response has no result');
}

/** An answer without an id belongs to whatever waits. */
export const hasExpectedId = ({ id }: ShellyRpcResponse, expected: number): boolean => id === undefined || id === null || String(id) === String(expected);

const defined = (fields: Loose): Loose => Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined));

const orNothing = (params: Loose): Loose | undefined => (Object.keys(params).length > 0 ? params : undefined);

type WithId = { id?: number };

export const buildShellyGetDeviceInfoRequest = ({ id, ident }: WithId & { ident?: boolean } = {}) =>
  createShellyRpcRequest('Shelly.GetDeviceInfo', orNothing(defined({ ident })), id);

export function buildShellyGetComponentsRequest({
  id,
  offset,
  include = [],
  keys = [],
  dynamicOnly,
}: WithId & { offset?: number; include?: string[]; keys?: string[]; dynamicOnly?: boolean } = {}) {
  const params = { offset, include: include.length > 0 ? include : undefined, keys: keys.length > 0 ? keys : undefined, dynamic_only: dynamicOnly };
  return createShellyRpcRequest('Shelly.GetComponents', orNothing(defined(params)), id);
}

export const buildShellyWifiScanRequest = ({ id }: WithId = {}) => createShellyRpcRequest('WiFi.Scan', undefined, id);

/** An open network takes no password at all; an empty one is sent as it is. */
export const buildShellyWifiSetConfigRequest = ({ id, ssid, enable = true, password }: WithId & { ssid: string; enable?: boolean; password?: string }) =>
  createShellyRpcRequest('WiFi.SetConfig', { config: { sta: defined({ ssid, enable, pass: password }) } }, id);

export const buildShellyWifiGetStatusRequest = ({ id }: WithId = {}) => createShellyRpcRequest('WiFi.GetStatus', undefined, id);

export const buildShellyMqttSetConfigRequest = ({ id, config }: WithId & { config: Loose }) => createShellyRpcRequest('MQTT.SetConfig', { config }, id);

export type ShellyPemMethod = 'Shelly.PutUserCA' | 'Shelly.PutTLSClientCert' | 'Shelly.PutTLSClientKey';

export const buildShellyPemUploadRequest = ({ id, method, data, append }: WithId & { method: ShellyPemMethod; data: string; append: boolean }) =>
  createShellyRpcRequest(method, { data, append }, id);

export const buildShellyMqttGetConfigRequest = ({ id }: WithId = {}) => createShellyRpcRequest('MQTT.GetConfig', undefined, id);

export const buildShellyRebootRequest = ({ id }: WithId = {}) => createShellyRpcRequest('Shelly.Reboot', undefined, id);
