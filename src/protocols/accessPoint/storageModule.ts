import { isRecord, type Loose } from '@/lib/read';
import { withoutSecrets } from '@/lib/secrets';
import { wait } from '@/lib/wait';
import type { WifiCredentials } from '../wifiNetworks';
import { ANSWER_LIMIT_MS } from './httpDevices';

const HOST = '192.168.4.1';
const PORT = 333;
const RETRY_MS = 5000;
/** Shorter than the pause between attempts, so that the app's other traffic gets its turn. */
const CONNECT_LIMIT_MS = 4000;
/** No list of networks is that long: what has piled up is no message. */
const KEPT_LIMIT = 65_536;

type Connection = { write: (bytes: Uint8Array) => void; end: () => void };

type Connect = (
  target: { host: string; port: number; timeoutMs: number },
  listeners: { onData: (bytes: Uint8Array) => void; onEnd: () => void },
) => Promise<Connection>;

type Listeners = {
  /** The module has been reached, for the first time or again, and is asked for its networks; or it is out of reach again. */
  onConnection: (isUp: boolean) => void;
  /** The networks that the module sees, in its own words; none when it names none in time. */
  onNetworks: (networks: unknown[]) => void;
  /** A line for the user's log of the connection. */
  onLog: (line: string) => void;
};

/** "ended": the screen has left, or another request took this one's place. */
export type StorageModuleOutcome = 'done' | 'refused' | 'timedOut' | 'notConnected' | 'ended';

function parseMessage(bytes: Uint8Array): Loose | null {
  try {
    const message: unknown = JSON.parse(new TextDecoder('utf-8', { fatal: true }).decode(bytes));
    return isRecord(message) && 'protoId' in message ? message : null;
  } catch {
    return null;
  }
}

/** Finds the messages in what arrives: each is one JSON text, which the network may cut anywhere, even within a letter. */
function createMessageReader() {
  let kept = new Uint8Array();
  return {
    read(chunk: Uint8Array): Loose | null {
      const joined = new Uint8Array([...kept, ...chunk]);
      const message = parseMessage(chunk) ?? parseMessage(joined);
      kept = message || joined.length > KEPT_LIMIT ? new Uint8Array() : joined;
      return message;
    },
    forget() {
      kept = new Uint8Array();
    },
  };
}

/** Stays in touch with the Wi-Fi module of an energy storage, over the module's own Wi-Fi, until it has its settings or is stopped. */
export function openStorageModule(connect: Connect, { onConnection, onNetworks, onLog }: Listeners) {
  const reader = createMessageReader();
  let connection: Connection | null = null;
  let isStopped = false;
  let finishSetting: ((outcome: StorageModuleOutcome) => void) | null = null;
  let listTimer: ReturnType<typeof setTimeout> | undefined;

  const log = (line: string) => {
    console.log(line);
    onLog(line);
  };
  const send = (message: object) => connection?.write(new TextEncoder().encode(JSON.stringify(message)));

  function stop() {
    isStopped = true;
    clearTimeout(listTimer);
    connection?.end();
    finishSetting?.('ended');
  }

  function receive(chunk: Uint8Array) {
    const message = isStopped ? null : reader.read(chunk);
    if (!message) return;
    onLog(JSON.stringify(withoutSecrets(message)));
    if (message.protoId === 1) {
      clearTimeout(listTimer);
      onNetworks(Array.isArray(message.wifiinfo) ? message.wifiinfo : []);
    } else if (message.protoId === 2 && finishSetting) {
      finishSetting(message.code === 0 ? 'done' : 'refused');
      if (message.code === 0) stop();
    }
  }

  /** Resolves when the connection has ended; rejects when none came up. */
  async function keepConnection() {
    let tellEnd = () => {};
    const ended = new Promise<void>((resolve) => {
      tellEnd = resolve;
    });
    connection = await connect({ host: HOST, port: PORT, timeoutMs: CONNECT_LIMIT_MS }, { onData: receive, onEnd: tellEnd });
    if (isStopped) {
      connection.end();
      return;
    }
    log('TCP connected');
    onConnection(true);
    listTimer = setTimeout(() => onNetworks([]), ANSWER_LIMIT_MS);
    send({ protoId: 1 });
    await ended;
    connection = null;
    if (!isStopped) onConnection(false);
    clearTimeout(listTimer);
    reader.forget();
  }

  async function stayConnected() {
    onLog('TCP createConnection');
    while (!isStopped) {
      const nextAttempt = wait(RETRY_MS);
      const wasConnected = await keepConnection().then(
        () => true,
        () => false,
      );
      log('TCP closed');
      await (wasConnected ? wait(RETRY_MS) : nextAttempt);
    }
  }
  void stayConnected();

  return {
    /** Tells the module the home's Wi-Fi and resolves with its answer. */
    configure({ ssid, password }: WifiCredentials): Promise<StorageModuleOutcome> {
      if (!connection || isStopped) return Promise.resolve('notConnected');
      finishSetting?.('ended');
      return new Promise((resolve) => {
        const timer = setTimeout(() => finish('timedOut'), ANSWER_LIMIT_MS);
        const finish = (outcome: StorageModuleOutcome) => {
          clearTimeout(timer);
          if (finishSetting === finish) finishSetting = null;
          resolve(outcome);
        };
        finishSetting = finish;
        const wifiinfo = { wifissid: ssid, passwd: password };
        onLog(JSON.stringify(withoutSecrets({ protoId: 2, wifiinfo })));
        send({ protoId: 2, wifiinfo });
      });
    },
    stop,
  };
}
