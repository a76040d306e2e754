/*
 * Sends JSON-RPC requests to a charger over Bluetooth and matches its answers to them. A request
 * is numbered, cut into frames and written; notifications come back through one reassembler per
 * characteristic and are then delivered either as events or to the waiting request. Two fields
 * carry the state of a request: one holds it as a whole, retries included, and serves as the lock,
 * the other holds the answer awaited by the current attempt. Connecting must come before the first
 * request, and destroying ends the subscriptions.
 */
import type { Peripheral } from '@/platform/bluetooth/types';
import { fromBase64, toBase64 } from '@/lib/bytes';
import { isRecord, type Loose } from '@/lib/read';
import { isMissing } from '@/lib/text';
import { wait } from '@/lib/wait';
import { createPendingAnswer, isCancellation } from '../answer';
import { ConnectionClosedError, ProtocolError, RequestTimeoutError, RpcError } from './errors';
import { compactJson, decodeMessage, DEFAULT_ATT_MTU, encodeFragments, Reassembler } from './frames';

const BLE_RPC_SERVICE_UUID = '0000a002-0000-1000-8000-00805f9b34fb';
/** The phone writes its requests here. */
export const BLE_RPC_REQUEST_UUID = '0000c304-0000-1000-8000-00805f9b34fb';
/** Here the charger tells what happens. */
export const BLE_RPC_EVENT_UUID = '0000c305-0000-1000-8000-00805f9b34fb';
/** Here it answers. */
export const BLE_RPC_RESPONSE_UUID = '0000c306-0000-1000-8000-00805f9b34fb';

export const REQUEST_TIMEOUT_MS = 10_000;
export const WIFI_SCAN_TIMEOUT_MS = 35_000;
/**
 * Timeouts count per attempt, from the last written frame. With one retry, a request using this
 * one can take 60 + 1 + 60 seconds, plus the writing.
 */
export const WIFI_SET_CONFIG_TIMEOUT_MS = 60_000;
const RETRY_DELAY_MS = 1000;
const SUBSCRIBE_TIMEOUT_MS = 10_000;
/**
 * After this id the count starts again at 1, so 0 is not used.
 */
const LARGEST_ID = 2_147_483_647;
const SOURCE_LENGTH = 32;

export const RPC_STATUS = { ACCEPTED: 'Accepted', REJECTED: 'Rejected', NOT_SUPPORTED: 'NotSupported', REBOOT_REQUIRED: 'RebootRequired' } as const;

export type RpcMessage = Loose;

export type RequestOptions = {
  /** In ms. */
  timeout?: number;
  /** Further attempts after a time-out; nothing else is tried again. */
  retries?: number;
  /** Whether an answer with an error fails the request; else the answer itself is given. */
  raiseRpcError?: boolean;
};

export type ClientOptions = {
  /** The name under which the phone asks; a random one when absent. */
  source?: string;
  /** An ATT MTU in place of the one that the link reports. */
  mtu?: number;
  /**
   * Runs while a notification is being handled. A ProtocolError thrown in it is logged like a bad
   * frame; other errors pass on to the Bluetooth listener.
   */
  eventCallback?: (event: RpcMessage) => void;
  debugLogCallback?: (line: string) => void;
};

/**
 * Gives 12 characters: a draw of 0x1a becomes "app-0000001a".
 */
const drawSource = () =>
  `app-${Math.floor(Math.random() * 0x1_0000_0000)
    .toString(16)
    .padStart(8, '0')}`;

/**
 * Lowers the first UUID alone, so the second must already be in lower case, as the constants above
 * are.
 */
const isSame = (uuid: string, other: string) => uuid.toLowerCase() === other;

/** Speaks to one charger over one link, one request at a time. The caller opens the link and closes it; a lost link closes the client for good. */
export class BleJsonRpcClient {
  private readonly source: string;
  private readonly mtuOverride: number | undefined;
  private readonly eventCallback: ClientOptions['eventCallback'];
  private readonly debugLogCallback: ClientOptions['debugLogCallback'];
  /**
   * The two characteristics have separate reassemblers, so an event that arrives between two
   * fragments of an answer doesn't break its sequence.
   */
  private readonly responseReassembler = new Reassembler();
  private readonly eventReassembler = new Reassembler();
  private nextId = 1;
  /**
   * Set from the first frame to the final outcome, pauses between attempts included. While it is
   * set, other requests are refused.
   */
  private running: Promise<unknown> | null = null;
  /**
   * Null while frames are written and between attempts; an answer that comes then matches nothing.
   */
  private pending: { id: number; method: string; wait: ReturnType<typeof createPendingAnswer<RpcMessage>> } | null = null;
  private disconnected = false;
  /** Why the charger's answers can't be heard. */
  private deafness: Error | null = null;
  private subscriptions: (() => void)[] = [];

  constructor(
    private readonly device: Peripheral,
    { source, mtu, eventCallback, debugLogCallback }: ClientOptions = {},
  ) {
    this.source = (source ?? drawSource()).slice(0, SOURCE_LENGTH);
    this.mtuOverride = mtu;
    this.eventCallback = eventCallback;
    this.debugLogCallback = debugLogCallback;
  }

  get isConnected(): boolean {
    return !this.disconnected;
  }

  /** Read afresh for each request: the link may have agreed on another one. */
  get attMtu(): number {
    // An override is taken even when it is 0, and then raised to the default like a low report.
    // NaN and Infinity give the default too.
    const reported = this.mtuOverride ?? this.device.mtu ?? 0;
    return Number.isFinite(reported) ? Math.max(reported, DEFAULT_ATT_MTU) : DEFAULT_ATT_MTU;
  }

  /** Finds the charger's characteristics on the open link and listens to them. */
  async connect(): Promise<void> {
    await this.device.discover();
    // A failed lookup counts as an empty list, so the caller gets the ProtocolError about a
    // missing UUID below.
    const characteristics = await this.device.listCharacteristics(BLE_RPC_SERVICE_UUID).catch((error: Error) => {
      console.warn('[BleJsonRpc] 未找到 A002 服务:', BLE_RPC_SERVICE_UUID, error.message);
      return [];
    });
    // The request characteristic is the one needed further on, but the map checks the three of
    // them and throws at the first that is missing.
    const [request] = [BLE_RPC_REQUEST_UUID, BLE_RPC_EVENT_UUID, BLE_RPC_RESPONSE_UUID].map((uuid) => {
      const found = characteristics.find((characteristic) => isSame(characteristic.uuid, uuid));
      if (!found) throw new ProtocolError(`required GATT UUID is missing: ${uuid}`);
      return found;
    });
    if (!request!.isWritableWithResponse) throw new ProtocolError('C304 request characteristic is not writable with response');
    // Answers are listened to before connecting completes, so no request can precede its
    // subscription. If a later step throws, the subscriptions made so far remain until destroy()
    // is called.
    await this.subscribe(BLE_RPC_RESPONSE_UUID, this.responseReassembler);
    await this.subscribe(BLE_RPC_EVENT_UUID, this.eventReassembler);
    this.subscriptions.push(
      this.device.onDisconnect((reason) => {
        console.warn('[BleJsonRpc] BLE 断开', reason?.message ?? '');
        this.close();
      }),
    );
    this.debug(`connected: source=${this.source}, ATT_MTU=${this.attMtu}`);
  }

  /** Sends a request and gives the whole answer. Refused while another one is in progress. */
  async request(
    method: string,
    params: object = {},
    { timeout = REQUEST_TIMEOUT_MS, retries = 1, raiseRpcError = true }: RequestOptions = {},
  ): Promise<RpcMessage> {
    this.requireLink();
    const id = this.nextId;
    // Advanced before the checks below, so a request that is refused or too long still uses up its
    // id.
    this.nextId = id === LARGEST_ID ? 1 : id + 1;
    const message = { id, src: this.source, method, params };
    this.debug(`TX ${method}`, message);
    // A message beyond the frame limits throws here, before anything is written. Retries reuse
    // these frames, even if the MTU changes meanwhile.
    const frames = encodeFragments(compactJson(message), this.attMtu).map(toBase64);
    // No await stands between this check and the assignment below, so two callers can't both get
    // past it. Being outside the try, the refusal leaves the running request's state alone.
    if (this.running) throw new ProtocolError('BLE RPC busy: another request is in progress');
    const running = this.sendWithRetries(id, method, frames, timeout, retries);
    this.running = running;
    try {
      const answer = await running;
      if (raiseRpcError && !isMissing(answer.error)) throw new RpcError(isRecord(answer.error) ? answer.error : {}, answer);
      return answer;
    } finally {
      this.running = null;
      this.pending = null;
    }
  }

  /** Resolves when no request is in progress. */
  async whenIdle(): Promise<void> {
    // Another request may have started by the time this one ends, hence the loop. A failure
    // belongs to whoever made the request and is swallowed here.
    while (this.running) await this.running.catch(() => undefined);
  }

  destroy() {
    // Closing first fails the waiting request and makes late notifications be ignored before the
    // subscriptions are stopped.
    this.close();
    for (const stop of this.subscriptions) stop();
    this.subscriptions = [];
  }

  private async sendWithRetries(id: number, method: string, frames: string[], timeout: number, retries: number): Promise<RpcMessage> {
    for (let attempt = 0; ; attempt++) {
      this.requireLink();
      if (attempt > 0) {
        await wait(RETRY_DELAY_MS);
        // The charger tells a repeated request by its source and id.
        this.debug(`RETRY ${method}: reuse src=${this.source}, id=${id}`);
        console.warn('[BleJsonRpc] 重试', method, '复用相同 src/id');
      }
      for (const frame of frames) {
        this.requireLink();
        await this.device.write(BLE_RPC_SERVICE_UUID, BLE_RPC_REQUEST_UUID, frame, true);
        // The link may go while the write is awaited. Without this check after the last frame, the
        // request would begin to wait after close() had already run, and sit out its whole
        // timeout.
        this.requireLink();
      }
      this.pending = {
        id,
        method,
        wait: createPendingAnswer<RpcMessage>(timeout, () => new RequestTimeoutError(`RPC request ${id} timed out after ${timeout}ms`)),
      };
      try {
        return await this.pending.wait.answer;
      } catch (error) {
        this.pending = null;
        // With retries = 1, a timeout of attempt 0 goes round again and one of attempt 1 is
        // thrown.
        if (!(error instanceof RequestTimeoutError) || attempt >= retries) throw error;
      }
    }
  }

  private async subscribe(uuid: string, reassembler: Reassembler) {
    const start = createPendingAnswer<() => void>(SUBSCRIBE_TIMEOUT_MS, () => new ProtocolError(`subscribe timeout: ${uuid}`));
    let isAwaited = true;
    // If listening succeeds after the timeout, nobody takes the stop function any more, so it is
    // called at once.
    this.device
      .listen(BLE_RPC_SERVICE_UUID, uuid, (error, value) => this.receive(uuid, reassembler, error, value))
      .then((stop) => (isAwaited ? start.accept(stop) : stop()), start.fail);
    try {
      this.subscriptions.push(await start.answer);
    } finally {
      isAwaited = false;
    }
  }

  private receive(uuid: string, reassembler: Reassembler, error: Error | null, value: string) {
    if (error) {
      if (this.disconnected || isCancellation(error)) return;
      console.warn('[BleJsonRpc] 订阅错误', uuid, error.message);
      // Of a lost link the device itself tells.
      if (uuid !== BLE_RPC_RESPONSE_UUID || (error as { code?: unknown }).code === 'disconnected') return;
      // Kept for later requests, which requireLink() then fails; the current one is failed on the
      // next line. Errors of the event characteristic have returned above, as requests work
      // without it.
      this.deafness = error;
      this.pending?.wait.fail(error);
      return;
    }
    if (!value || this.disconnected) return;
    try {
      const bytes = reassembler.feed(fromBase64(value));
      // Until the last fragment has come there is no message to deliver.
      if (bytes) this.deliver(uuid, decodeMessage(bytes));
    } catch (failure) {
      // A broken frame or message costs itself alone: it is logged, and listening goes on.
      if (!(failure instanceof ProtocolError)) throw failure;
      console.warn('[BleJsonRpc] 无效%s帧: %s', uuid === BLE_RPC_EVENT_UUID ? '事件' : '响应', failure.message);
    }
  }

  private deliver(uuid: string, message: RpcMessage) {
    // The characteristic decides first; on the response one, a message without an id still counts
    // as an event.
    if (uuid === BLE_RPC_EVENT_UUID || !('id' in message)) {
      this.debug(['EVENT', message.method].filter(Boolean).join(' '), message);
      this.eventCallback?.(message);
    } else if (this.pending?.id === message.id) {
      const { method, wait: pendingAnswer } = this.pending!;
      // Cleared before the answer is accepted, so a duplicate finds nothing waiting and is logged
      // as unmatched.
      this.pending = null;
      this.debug(`RX ${method}`, message);
      pendingAnswer.accept(message);
    } else {
      console.warn('[BleJsonRpc] 未匹配的响应 id:', message.id);
    }
  }

  private close() {
    // Nothing sets this back, so a new link needs a new client.
    this.disconnected = true;
    this.responseReassembler.reset();
    this.eventReassembler.reset();
    this.pending?.wait.fail(new ConnectionClosedError('BLE disconnected while waiting for RPC response'));
    this.pending = null;
  }

  private requireLink() {
    if (this.disconnected) throw new ConnectionClosedError('BLE device is not connected');
    if (this.deafness) throw this.deafness;
  }

  private debug(line: string, message?: object) {
    if (!this.debugLogCallback) return;
    // JSON.stringify calls this for nested keys too, so passwords are masked at whatever depth
    // they stand.
    const hide = (key: string, value: unknown) => (key.toLowerCase() === 'password' ? '***' : value);
    this.debugLogCallback(message ? `${line}\n${JSON.stringify(message, hide, 2)}` : line);
  }
}
