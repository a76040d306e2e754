import type { Peripheral } from '@/platform/bluetooth/types';
import { decodeText, encodeText, fromBase64, toBase64 } from '@/lib/bytes';
import { wait } from '@/lib/wait';
import { awaitReportedAnswer } from '../answer';
import type { ShellyCharacteristicInfo, ShellyRpcChannel } from './gatt';
import { DEFAULT_TIMEOUT_MS, POLL_MS, type CallOptions } from './link';
import { log } from './log';
import { decodeShellyRpcResponse, encodeShellyRpcRequest, hasExpectedId, type ShellyRpcRequest } from './rpc';

/** From asking for notifications to the request: some devices answer before they tell. */
const SUBSCRIBE_MS = 300;
const READ_FALLBACK_MS = 1800;

/** Whether an answer belongs to the request with this id; throws when it can't be read. */
const isExpectedRpcResponse = (text: string, expectedId: number): boolean => hasExpectedId(decodeShellyRpcResponse(text), expectedId);

/** The text of a value that answers the request; nothing for anything else that a characteristic may hold or tell. */
function readAnswer(value: string, expectedId: number): string | undefined {
  try {
    const text = decodeText(fromBase64(value));
    return isExpectedRpcResponse(text, expectedId) ? text : undefined;
  } catch {
    return undefined;
  }
}

/** Looks for the answer in everything readable beside the channel; null when the time is over. */
async function waitForReadableResponse(
  device: Peripheral,
  { serviceUuid }: ShellyRpcChannel,
  characteristics: ShellyCharacteristicInfo[],
  expectedId: number,
  windowMs = READ_FALLBACK_MS,
  signal?: AbortSignal,
): Promise<string | null> {
  const readable = characteristics.filter((characteristic) => characteristic.isReadable && characteristic.serviceUuid === serviceUuid);
  if (readable.length === 0) return null;
  for (const startedAt = Date.now(); !signal?.aborted && Date.now() - startedAt < windowMs; await wait(POLL_MS)) {
    for (const { uuid } of readable) {
      const text = readAnswer(await device.read(serviceUuid, uuid).catch(() => ''), expectedId);
      if (text !== undefined) return text;
    }
  }
  return null;
}

/** One call over a pair of characteristics: the whole request in one write. The answer's text; null when a channel that tells nothing held none. */
export async function callShellyBleRpcRaw(
  device: Peripheral,
  channel: ShellyRpcChannel,
  request: ShellyRpcRequest,
  characteristics: ShellyCharacteristicInfo[],
  { timeoutMs = DEFAULT_TIMEOUT_MS, signal }: CallOptions = {},
): Promise<string | null> {
  const { serviceUuid, writeUuid, notifyUuid, writeWithResponse } = channel;
  const write = () => {
    log('write RPC request', { ...channel, method: request.method });
    return device.write(serviceUuid, writeUuid, toBase64(encodeText(encodeShellyRpcRequest(request))), writeWithResponse);
  };
  if (!notifyUuid) {
    await write();
    return waitForReadableResponse(device, channel, characteristics, request.id, timeoutMs, signal);
  }
  const waiter = awaitReportedAnswer(device, serviceUuid, notifyUuid, {
    timeoutMs,
    createTimeoutError: () => new Error('Shelly RPC notify timeout'),
    read: (value) => readAnswer(value, request.id),
  });
  try {
    await wait(SUBSCRIBE_MS);
    await write();
    return await waiter.answer.catch(async (error: unknown) => {
      const text = await waitForReadableResponse(device, channel, characteristics, request.id, READ_FALLBACK_MS, signal);
      if (text === null) throw error;
      return text;
    });
  } finally {
    waiter.end(new Error('Shelly RPC call ended'));
  }
}
