import { encodeText } from '@/lib/bytes';
import { isRecord, type Loose } from '@/lib/read';
import { isMissing, toText } from '@/lib/text';
import { REQUEST_TIMEOUT_MS, RPC_STATUS, type BleJsonRpcClient, type RequestOptions, type RpcMessage } from './client';
import { isTaken, requestResult } from './connection';

/** Under this key a charger keeps the address of the server that it reports to. */
const KEY = 'CsmsUrl';
const LONGEST_ADDRESS = 256;

/** "HOST_FAILED": the charger didn't take an address; "RESULT_UNKNOWN": one was sent, and what became of it is unknown. */
type OcppFailureCode = 'CANCELLED' | 'HOST_FAILED' | 'RESULT_UNKNOWN';

const fail = (code: OcppFailureCode) => new Error(code);

function parseSocketAddress(address: string): URL | null {
  try {
    const url = new URL(address);
    return ['ws:', 'wss:'].includes(url.protocol) && url.hostname ? url : null;
  } catch {
    return null;
  }
}

/** The address in the service's answer, provided that a charger can safely be pointed at it. */
function readAddress(answer: unknown): string | null {
  if (!isRecord(answer) || answer.success === false) return null;
  const isAccepted = isMissing(answer.code) ? answer.success === true : String(answer.code) === '200';
  const address = answer.data;
  if (!isAccepted || typeof address !== 'string' || /\s/.test(address) || encodeText(address).length > LONGEST_ADDRESS) return null;
  const url = parseSocketAddress(address);
  return url && !url.username && !url.password && !address.includes('#') ? address : null;
}

type ConfirmedWrite = {
  request: (method: string, params: object, options: RequestOptions) => Promise<RpcMessage>;
  getUrl: () => Promise<unknown>;
  /** Whether the set-up may still go on. */
  isActive: () => boolean;
  /** Called just before the charger is changed. */
  onWriteStarted: () => void;
};

/** Points the charger at its server and reads the address back. Fails with an `OcppFailureCode` as its message. */
export async function provisionConfirmedChargerOcpp({ request, getUrl, isActive, onWriteStarted }: ConfirmedWrite): Promise<{ status: string }> {
  const checkActive = () => {
    if (!isActive()) throw fail('CANCELLED');
  };
  const ask = async (method: string, params: object): Promise<Loose> => {
    const answer = await request(method, params, { timeout: REQUEST_TIMEOUT_MS, retries: 0 }).catch(() => null);
    checkActive();
    if (!answer) throw fail('RESULT_UNKNOWN');
    return isRecord(answer.result) ? answer.result : {};
  };

  checkActive();
  const answer = await getUrl().catch(() => null);
  if (answer !== null) checkActive();
  const address = readAddress(answer);
  if (!address) throw fail('HOST_FAILED');
  onWriteStarted();
  const written = await ask('Config.Set', { key: KEY, value: address });
  if (written.status === RPC_STATUS.REJECTED || written.status === RPC_STATUS.NOT_SUPPORTED) throw fail('HOST_FAILED');
  if (!isTaken(written.status) || written.key !== KEY) throw fail('RESULT_UNKNOWN');
  const stored = await ask('Config.Get', { key: KEY });
  if (stored.status !== RPC_STATUS.ACCEPTED || stored.key !== KEY || stored.value !== address) throw fail('RESULT_UNKNOWN');
  return { status: String(written.status) };
}

/**
 * Points the charger at its server beside whatever else goes on, as soon as no other request runs.
 * Whether it took the address; never fails.
 */
export async function writeChargerOcppAddress(client: BleJsonRpcClient, getUrl: () => Promise<{ data?: unknown }>, isCurrent: () => boolean): Promise<boolean> {
  const isActive = () => isCurrent() && client.isConnected;
  try {
    if (!isActive()) return false;
    const address = toText((await getUrl()).data);
    if (!parseSocketAddress(address)) return false;
    await client.whenIdle();
    if (!isActive()) return false;
    const { status } = await requestResult(client, 'Config.Set', { key: KEY, value: address }, { timeout: REQUEST_TIMEOUT_MS });
    return isTaken(status);
  } catch (error) {
    console.warn('[充电桩BLE] CsmsUrl 下发失败:', (error as Error).message);
    return false;
  }
}
