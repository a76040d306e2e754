import { randomUUID } from 'node:crypto';
import { Refusal, StreamAnswer, type Fields, type Routes } from '../call';

/** One running app: what it opened ends when it leaves. */
export type Visitor = {
  /** Reports something that the app didn't ask for. */
  say: (event: string, details: object) => void;
  onLeave: (clean: () => void) => void;
};

/** What the app may ask for, by name. Failures that the app should tell apart are `Trouble`s. */
export type Actions = Record<string, (input: Fields, visitor: Visitor) => unknown>;

export class Trouble extends Error {
  constructor(
    readonly code: string,
    message: string,
  ) {
    super(message);
  }
}

/**
 * The way from the browser build to the simulated devices. The app opens a line, an answer without end, and posts what it
 * asks; answers and events come back over the line, so that they arrive in the order in which they happened.
 */
export function createBridge(actions: Actions): Routes {
  type Line = { accountId: string; ask: (id: unknown, action: string, input: Fields) => void };
  const lines = new Map<string, Line>();

  return {
    'POST /neighbourhood/line': (call) => {
      const accountId = call.account.id;
      return new StreamAnswer((send) => {
        const name = randomUUID();
        const cleaners = new Set<() => void>();
        const visitor: Visitor = { say: (event, details) => send({ event, details }), onLeave: (clean) => cleaners.add(clean) };
        const ask: Line['ask'] = async (id, action, input) => {
          try {
            if (!Object.hasOwn(actions, action)) throw new Trouble('failed', `The neighbourhood has no action ${action}`);
            send({ id, result: (await actions[action]!(input, visitor)) ?? null });
          } catch (error) {
            if (!(error instanceof Trouble)) console.error(`${action} failed`, error);
            send({ id, error: { code: error instanceof Trouble ? error.code : 'failed', message: String((error as Error).message) } });
          }
        };
        lines.set(name, { accountId, ask });
        send({ line: name });
        return () => {
          lines.delete(name);
          for (const clean of cleaners) clean();
        };
      });
    },

    'POST /neighbourhood/ask': (call) => {
      const line = lines.get(call.text('line'));
      if (line?.accountId !== call.account.id) throw new Refusal('404', ['This line is closed', '连接已关闭']);
      void line.ask(call.fields.id, call.text('action'), (call.fields.input ?? {}) as Fields);
      return null;
    },
  };
}
