import { getAddressSetting } from '@/lib/settings';
import { secureStore } from '../storage';

/** A failure that the stand-in service reports; "closed" when the line to it ended. */
export class LineError extends Error {
  constructor(
    readonly code: string,
    message: string,
  ) {
    super(message);
    this.name = 'LineError';
  }
}

/** Browsers reach no devices nearby. The stand-in service simulates some; this is the way to them. */
export type Line = {
  ask: <Answer = void>(action: string, input?: object) => Promise<Answer>;
  /** What happens without being asked for; "closed" when the line ends. Returns the way to stop. */
  on: <Details>(event: string, listener: (details: Details) => void) => () => void;
  close: () => void;
};

type Message = { id?: number; result?: unknown; error?: { code: string; message: string }; event?: string; details?: object };

async function* readMessages(body: ReadableStream<Uint8Array>): AsyncGenerator<Message & { line?: string }> {
  const reader = body.getReader();
  const decoder = new TextDecoder();
  let text = '';
  for (;;) {
    const { done, value } = await reader.read();
    if (done) return;
    text += decoder.decode(value, { stream: true });
    const lines = text.split('\n');
    text = lines.pop()!;
    for (const line of lines) yield JSON.parse(line);
  }
}

/** Rejects where no stand-in service answers, or for whoever hasn't signed in. */
export async function openLine(): Promise<Line> {
  const address = `${getAddressSetting('EXPO_PUBLIC_AREA_OC')}/neighbourhood`;
  const token = (await secureStore.getItem('APP_AUTH_TOKEN')) ?? '';
  const abort = new AbortController();
  const post = async (path: string, body: object) => {
    const headers = { 'Content-Type': 'application/json', Authorization: token };
    const response = await fetch(`${address}/${path}`, { method: 'POST', headers, body: JSON.stringify(body), signal: abort.signal });
    if (!response.ok) throw new LineError('unavailable', 'No devices can be reached from this browser');
    return response;
  };

  const { body, headers } = await post('line', {});
  if (!body || !headers.get('content-type')?.includes('ndjson')) throw new LineError('unavailable', 'No devices can be reached from this browser');
  const messages = readMessages(body);
  const name = (await messages.next()).value?.line;

  const waiting = new Map<number, { resolve: (result: never) => void; reject: (error: Error) => void }>();
  const listeners = new Map<string, Set<(details: never) => void>>();
  const tell = (event: string, details: object) => listeners.get(event)?.forEach((listener) => listener(details as never));
  let lastId = 0;
  let isClosed = false;
  /** What is asked goes out in order. */
  let sending: Promise<unknown> = Promise.resolve();

  function close() {
    if (isClosed) return;
    isClosed = true;
    abort.abort();
    for (const { reject } of waiting.values()) reject(new LineError('closed', 'The line to the devices is closed'));
    waiting.clear();
    tell('closed', {});
  }

  async function receive() {
    for await (const message of messages) {
      const { id, result, error, event, details = {} } = message;
      if (event) tell(event, details);
      const question = id === undefined ? undefined : waiting.get(id);
      if (question) {
        waiting.delete(id!);
        if (error) question.reject(new LineError(error.code, error.message));
        else question.resolve(result as never);
      }
      // As on a phone, each event finds what followed from the one before done.
      await new Promise((resolve) => setTimeout(resolve));
    }
  }
  void receive()
    .catch(() => undefined)
    .finally(close);

  return {
    ask: (action, input = {}) =>
      new Promise((resolve, reject) => {
        if (isClosed) throw new LineError('closed', 'The line to the devices is closed');
        const id = ++lastId;
        waiting.set(id, { resolve, reject });
        sending = sending
          .then(() => post('ask', { line: name, id, action, input }))
          .catch((error: Error) => {
            waiting.delete(id);
            reject(error);
          });
      }),
    on: (event, listener) => {
      const all = listeners.get(event) ?? new Set();
      listeners.set(event, all.add(listener));
      return () => void all.delete(listener);
    },
    close,
  };
}
