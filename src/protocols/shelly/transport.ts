import type { Peripheral } from '@/platform/bluetooth/types';
import { isRecord, type Loose } from '@/lib/read';
import { hideSecretsOf } from '@/lib/secrets';
import { getErrorText } from '@/lib/text';
import {
  buildProbeChannels,
  findMosRpcChannel,
  inspectShellyGatt,
  type ShellyCharacteristicInfo,
  type ShellyMosRpcChannel,
  type ShellyRpcChannel,
} from './gatt';
import { whileConnected, type CallOptions } from './link';
import { log, warn } from './log';
import { callShellyMosRpcRaw } from './mosRpc';
import { callShellyBleRpcRaw } from './probedChannel';
import { buildShellyGetDeviceInfoRequest, decodeShellyRpcResponse, getShellyRpcResult, type ShellyRpcRequest } from './rpc';

const MOS_PROBE_MS = 30_000;
const CHANNEL_PROBE_MS = 3000;

type ShellyProbeAttempt = {
  transport?: 'mos-rpc';
  channel?: ShellyRpcChannel;
  status: 'success' | 'failed';
  message: string;
  rawResponse?: string;
};

/** What is known of a connected Shelly, and how to speak to it. Good for this one link only. */
export type ShellyProbe = {
  deviceInfo: Loose | null;
  channel: ShellyRpcChannel | null;
  transport: 'mos-rpc' | 'generic-gatt';
  mosRpc: ShellyMosRpcChannel | null;
  /** Everything that the device offers, characteristic by characteristic. */
  services: ShellyCharacteristicInfo[];
  channels: ShellyRpcChannel[];
  attempts: ShellyProbeAttempt[];
  rawResponse?: string;
};

/** Finds out which way reaches the device's RPC, by asking who it is. A device that never answers gives a record without `deviceInfo`. */
export function probeShellyGetDeviceInfo(device: Peripheral): Promise<ShellyProbe> {
  return whileConnected(device, async (signal) => {
    const services = await inspectShellyGatt(device);
    const mosRpc = findMosRpcChannel(services);
    const usesMosRpc = mosRpc?.complete === true;
    const channels = usesMosRpc ? [] : buildProbeChannels(services);
    const attempts: ShellyProbeAttempt[] = [];
    const probe: ShellyProbe = { deviceInfo: null, channel: null, transport: usesMosRpc ? 'mos-rpc' : 'generic-gatt', mosRpc, services, channels, attempts };
    if (usesMosRpc) log('mOS RPC service detected', mosRpc);

    const requests: [label: string, request: ShellyRpcRequest][] = [
      ['Shelly.GetDeviceInfo()', buildShellyGetDeviceInfoRequest()],
      ['Shelly.GetDeviceInfo ident=false', buildShellyGetDeviceInfoRequest({ ident: false })],
      ['Shelly.GetDeviceInfo ident=true', buildShellyGetDeviceInfoRequest({ ident: true })],
    ];
    for (const channel of usesMosRpc ? [null] : channels) {
      const way = channel ? { channel } : { transport: 'mos-rpc' as const };
      for (const [label, request] of requests) {
        if (signal.aborted) return probe;
        try {
          const text = channel
            ? await callShellyBleRpcRaw(device, channel, request, services, { timeoutMs: CHANNEL_PROBE_MS, signal })
            : await callShellyMosRpcRaw(device, mosRpc!, request, { timeoutMs: MOS_PROBE_MS, signal });
          if (text === null) throw new Error('No RPC response');
          const result = getShellyRpcResult(decodeShellyRpcResponse(text));
          log(channel ? 'Shelly.GetDeviceInfo success' : 'mOS Shelly.GetDeviceInfo success');
          attempts.push({ ...way, status: 'success', message: `${label}: success`, rawResponse: text });
          return { ...probe, deviceInfo: isRecord(result) ? result : null, channel, rawResponse: text };
        } catch (error) {
          attempts.push({ ...way, status: 'failed', message: `${channel ? '' : 'mOS '}${label}: ${getErrorText(error)}` });
          warn(channel ? 'channel probe failed' : 'mOS probe failed', error, { label });
        }
      }
    }
    return probe;
  });
}

function readResult(text: string, { params }: ShellyRpcRequest): unknown {
  try {
    const response = decodeShellyRpcResponse(text);
    // A refused file may be quoted in part, and it may be a private key: only the code is told.
    const { error } = response;
    return getShellyRpcResult(params?.data !== undefined && isRecord(error) ? { error: { code: error.code } } : response);
  } catch (error) {
    // A refusal may quote the password.
    throw new Error(hideSecretsOf(params, getErrorText(error)));
  }
}

const lastCalls = new WeakMap<Peripheral, Promise<unknown>>();

/** A device takes one call at a time: the next one waits until this one has ended. */
function inTurn<Result>(device: Peripheral, call: () => Promise<Result>): Promise<Result> {
  const turn = (lastCalls.get(device) ?? Promise.resolve()).then(call);
  lastCalls.set(
    device,
    turn.catch(() => undefined),
  );
  return turn;
}

/** Sends one request and gives the device's result. */
export function callShellyRpc(device: Peripheral, probe: ShellyProbe, request: ShellyRpcRequest, { timeoutMs }: Pick<CallOptions, 'timeoutMs'> = {}) {
  const { transport, mosRpc, channel, services } = probe;
  const call = async (signal: AbortSignal) => {
    if (transport === 'mos-rpc') {
      if (!mosRpc?.complete) throw new Error('Shelly mOS RPC transport is unavailable');
      return readResult(await callShellyMosRpcRaw(device, mosRpc, request, { timeoutMs, signal }), request);
    }
    if (!channel) throw new Error('Shelly RPC transport is unavailable');
    const text = await callShellyBleRpcRaw(device, channel, request, services, { timeoutMs, signal });
    if (text === null) throw new Error('Shelly RPC response timeout');
    return readResult(text, request);
  };
  return whileConnected(device, (signal) => inTurn(device, () => call(signal)));
}
