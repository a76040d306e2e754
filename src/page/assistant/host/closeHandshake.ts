import { isRecord } from '@/lib/read';

const CLOSE_MS = 15_000;

/** The first number is used by the first close of any page. */
let closes = 0;

type Options = {
  /** Asks the page whether it may be closed; it knows a repeated question by its id. */
  ask: (id: string) => void;
  /** Takes away what the page has put over the app's screens. */
  restore: () => Promise<unknown>;
};

/** A page closes once it has agreed and nothing of it is left; else the user is asked. */
export function createCloseHandshake({ ask, restore }: Options) {
  let closing: { id: string; isAgreed: boolean; isRestored: boolean; result: Promise<boolean>; finish: (isClosed: boolean) => void } | null = null;
  let isClosed = false;

  function finish(succeeds: boolean) {
    const finished = closing;
    closing = null;
    if (!finished) return;
    isClosed = succeeds;
    finished.finish(succeeds);
  }

  function start(): Promise<boolean> {
    if (closing) return closing.result;
    if (isClosed) return Promise.resolve(true);
    closes += 1;
    const id = `close-${Date.now()}-${closes}`;
    const timer = setTimeout(() => finish(false), CLOSE_MS);
    let settle = (_isClosed: boolean) => {};
    const result = new Promise<boolean>((resolve) => {
      settle = resolve;
    });
    const own = {
      id,
      isAgreed: false,
      isRestored: false,
      result,
      finish(succeeds: boolean) {
        clearTimeout(timer);
        settle(succeeds);
      },
    };
    closing = own;
    restore().then(
      () => {
        if (closing !== own) return;
        own.isRestored = true;
        if (own.isAgreed) finish(true);
      },
      () => closing === own && finish(false),
    );
    ask(id);
    return result;
  }

  return {
    start,
    /** From the first question until the page goes on: nothing new begins. */
    isActive: () => closing !== null || isClosed,
    askAgain: () => closing && ask(closing.id),
    takeAnswer(id: string | undefined, answer: unknown) {
      if (!closing || closing.id !== id || !isRecord(answer)) return;
      if (answer.outcome === 'failed') finish(false);
      else if (answer.outcome === 'succeeded') {
        closing.isAgreed = true;
        if (closing.isRestored) finish(true);
      }
    },
    /** The document that was asked has gone. */
    reset() {
      finish(false);
      isClosed = false;
    },
  };
}
