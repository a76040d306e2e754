/*
 * Carries one RPC call over three characteristics: the request's length goes to the TX control,
 * its body to the data characteristic, then the RX control is polled until it tells an answer's
 * length. That many bytes are collected from the data characteristic and checked against the
 * request's id. An answer with another id is passed over, but for calls that change the device the
 * first plausible one is kept in case no exact match comes in time. Abort and timeout end the
 * polling the same way.
 */
import type { Peripheral } from '@/platform/bluetooth/types';
import { decodeText, encodeText, fromBase64, joinBytes, toBase64 } from '@/lib/bytes';
import { isRecord } from '@/lib/read';
import { getErrorText } from '@/lib/text';
import { wait } from '@/lib/wait';
import type { ShellyMosRpcChannel } from './gatt';
import { DEFAULT_TIMEOUT_MS, POLL_MS, type CallOptions } from './link';
import { log, warn } from './log';
import { decodeShellyRpcResponse, encodeShellyRpcRequest, hasExpectedId, type ShellyRpcRequest, type ShellyRpcResponse } from './rpc';

const SETTLE_MS = 120;

/**
 * Four bytes, most significant first: 300 becomes 00 00 01 2C.
 */
function encodeLength(length: number): Uint8Array {
  const bytes = new Uint8Array(4);
  new DataView(bytes.buffer).setUint32(0, length);
  return bytes;
}

/**
 * The byte offset matters because the bytes may be a view into a larger buffer. Too short a value
 * throws, which the polling loop notes before it looks again.
 */
function decodeLength(bytes: Uint8Array): number {
  if (bytes.length < 4) throw new Error(`Shelly mOS RPC response length requires 4 bytes, got ${bytes.length}`);
  return new DataView(bytes.buffer, bytes.byteOffset).getUint32(0);
}

const settingMethods = ['WiFi.SetConfig', 'MQTT.SetConfig', 'BLE.SetConfig'];

/**
 * Whether an answer with another id may stand for a call that changes the device: some firmware answers such a call
 * under the id of an earlier one.
 */
function isUsableSideEffectFallback(method: string, response: ShellyRpcResponse): boolean {
  // A refusal under another id proves nothing about this call, so it never stands in for its
  // answer.
  if (response.error) return false;
  const payload = 'result' in response ? response.result : response.params;
  if (!isRecord(payload)) return false;
  if (method.startsWith('Shelly.Put')) return typeof payload.len === 'number';
  // An empty result counts as success here. Methods not named in this function get false, so a
  // reader of data is never handed another call's answer.
  if (settingMethods.includes(method)) return 'restart_required' in payload || Object.keys(payload).length === 0;
  return method === 'Shelly.Reboot';
}

/**
 * The response is null only when the text could not be decoded; matched and usableFallback are
 * never both true.
 */
type Match = { response: ShellyRpcResponse | null; matched: boolean; usableFallback: boolean; message: string };

/** Whether a complete answer belongs to the request. */
function parseShellyRpcResponseForRequest(text: string, { id, method }: ShellyRpcRequest): Match {
  let response: ShellyRpcResponse;
  try {
    response = decodeShellyRpcResponse(text);
  } catch (error) {
    return { response: null, matched: false, usableFallback: false, message: `invalid JSON: ${getErrorText(error)}` };
  }
  if (hasExpectedId(response, id)) return { response, matched: true, usableFallback: false, message: '' };
  const message = `id mismatch: expected ${id}, actual ${String(response.id)}`;
  return { response, matched: false, usableFallback: isUsableSideEffectFallback(method, response), message };
}

/** Reads the whole answer, which may come in several pieces. */
async function readAnswer(device: Peripheral, service: string, data: string, length: number, isInTime: () => boolean): Promise<Uint8Array> {
  let held = new Uint8Array();
  // With 500 bytes expected, pieces of 244, 244 and 12 end the loop. When time runs out first, the
  // caller gets fewer bytes than it asked for and must compare lengths.
  while (held.length < length && isInTime()) {
    const chunk = fromBase64(await device.read(service, data));
    if (chunk.length > 0) {
      held = joinBytes(held, chunk);
      log('mOS official RPC response chunk', { chunkLength: chunk.length, total: held.length, expected: length });
    } else {
      console.warn('[Shelly BLE] mOS official RPC empty response chunk');
      await wait(POLL_MS);
    }
  }
  return held;
}

/** One call over the RPC service; the answer's text. Answers are polled, never subscribed to. */
export async function callShellyMosRpcRaw(
  device: Peripheral,
  { serviceUuid, dataUuid, rxCtlUuid, txCtlUuid }: ShellyMosRpcChannel,
  request: ShellyRpcRequest,
  { timeoutMs = DEFAULT_TIMEOUT_MS, signal }: CallOptions = {},
): Promise<string> {
  if (!dataUuid || !rxCtlUuid || !txCtlUuid) throw new Error('Shelly mOS RPC transport is unavailable');
  const { id, method } = request;
  const startedAt = Date.now();
  // Checked between operations only, so a read already under way is not cut short.
  const isInTime = () => !signal?.aborted && Date.now() - startedAt <= timeoutMs;
  const body = encodeText(encodeShellyRpcRequest(request));
  log('mOS official RPC start', { method, id, requestLength: body.length });
  // The length counts encoded bytes, not characters, and is written before the body it announces.
  await device.write(serviceUuid, txCtlUuid, toBase64(encodeLength(body.length)), true);
  await device.write(serviceUuid, dataUuid, toBase64(body), true);
  await wait(SETTLE_MS);

  let issue = '';
  let fallback: string | null = null;
  // Every continue still passes through the wait, so failed reads and zero lengths don't turn into
  // a busy loop.
  for (; isInTime(); await wait(POLL_MS)) {
    let length: number;
    try {
      length = decodeLength(fromBase64(await device.read(serviceUuid, rxCtlUuid)));
    } catch (error) {
      issue = `read response length failed: ${getErrorText(error)}`;
      warn('mOS official RPC response length read failed', error);
      continue;
    }
    log('mOS official RPC response length', { responseLength: length });
    if (length === 0) {
      // No answer yet; an answer that could not be read says more.
      issue ||= 'invalid response length 0';
      continue;
    }
    const held = await readAnswer(device, serviceUuid, dataUuid, length, isInTime);
    if (held.length < length) {
      issue = `incomplete response: ${held.length}/${length}`;
      // A short answer means that time is up, so polling again is pointless; a fallback kept
      // earlier may still serve.
      break;
    }
    const text = decodeText(held.subarray(0, length));
    const match = parseShellyRpcResponseForRequest(text, request);
    if (match.matched) {
      log('mOS official RPC success', { method, id });
      return text;
    }
    issue = match.message;
    if (match.usableFallback) fallback ??= text;
    const details = { expectedId: id, responseId: match.response?.id, issue, hasFallback: fallback !== null };
    console.warn('[Shelly BLE] mOS official RPC ignored stale response frame', details);
  }
  // Reached only without an exact match, so such a call takes the full time allowed unless it is
  // aborted. The text returned still carries the other id.
  if (fallback !== null) {
    console.warn('[Shelly BLE] mOS official RPC use side-effect fallback response after timeout');
    return fallback;
  }
  throw new Error(`Shelly mOS RPC response timeout: ${method}${issue && `; lastFrame=${issue}`}`);
}
