import { randomBytes, randomUUID } from 'node:crypto';
import type { Account } from './accountRecord';

type Ask = { method: string; pathname: string; token: string; body: unknown };
type SetUp = {
  request: { challenge: string; expiresAt: string };
  operationToken?: string;
  result?: { serialNumber: string; bluetoothDeviceId: string };
};
type Answer = { status: number; body?: object };

const refused: Answer = { status: 401, body: { error: 'sign in first' } };
const unknown: Answer = { status: 404, body: { error: 'no such session' } };

const makeReference = () => randomBytes(32).toString('base64url');

/** The charger that stands new in the garage, as the maker registered it. */
const newCharger = {
  serialNumber: 'ZDEV07K2604120000042',
  bluetoothDevice: { id: 'C4:7F:51:0A:00:42', name: 'ZOZ1.1-0042' },
  modelId: 'device_model_0012',
  manufacturerId: 'manufacturer_0003',
  deviceType: 'charging_pile',
  frontSystemType: 'front_system_type_0006',
  hostProfile: 'zedodurive.zoz.ble.v1',
};

/** The assistant's back end. It answers plain records, beside the service and with the same tokens. */
export function createAssistant(findAccount: (token: string) => Account | null) {
  const sessions = new Map<string, string>();
  const operations = new Map<string, { sessionId: string; challenge: unknown }>();

  function setUpCharger(sessionId: string, action: string, body: unknown): Answer {
    const { request, operationToken = '', result } = body as SetUp;
    if (action === 'start') {
      const token = makeReference();
      operations.set(token, { sessionId, challenge: request.challenge });
      const expiresAt = new Date(Math.min(Date.parse(request.expiresAt), Date.now() + 8 * 60_000)).toISOString();
      return { status: 200, body: { operationToken: token, expiresAt, target: newCharger } };
    }
    const operation = operations.get(operationToken);
    if (operation?.sessionId !== sessionId || operation.challenge !== request.challenge) return unknown;
    operations.delete(operationToken);
    if (action === 'cancel') return { status: 200, body: {} };
    const isTarget = result?.serialNumber === newCharger.serialNumber && result.bluetoothDeviceId === newCharger.bluetoothDevice.id;
    return isTarget ? { status: 200, body: { receiptRef: makeReference() } } : { status: 409, body: { error: 'another charger' } };
  }

  return function answer({ method, pathname, token, body }: Ask): Answer {
    if (pathname === '/api/v1/ready') return { status: 200, body: { activeSystemCode: 'ENERGY_ASSISTANT' } };
    const account = findAccount(token.replace(/^Bearer /, ''));
    if (!account) return refused;
    const fields = (body ?? {}) as Record<string, unknown>;
    if (pathname === '/api/v1/runtime/prepare') {
      return { status: 200, body: { activeSystemCode: fields.systemCode, status: 'ready', runtime: { state: 'ready' }, toolsEnabled: true } };
    }
    if (method === 'POST' && pathname === '/api/v1/sessions') {
      const sessionId = randomUUID();
      sessions.set(sessionId, account.id);
      return { status: 200, body: { sessionId } };
    }
    const [, sessionId, action] = /^\/api\/v1\/sessions\/([^/]+)\/charger-provisioning\/(start|complete|cancel)$/.exec(pathname) ?? [];
    if (!sessionId || sessions.get(sessionId) !== account.id) return unknown;
    return setUpCharger(sessionId, action!, body);
  };
}
