import vm from 'node:vm';

type Posted = { type: string; requestId?: string; payload?: unknown };

/** A page for tests: the scripts run in a realm of its own, as in a web view. */
export function openTestPage(address = 'https://service.example.com/ai/index.html#/chat', onPost: (text: string) => void = () => {}) {
  const posted: Posted[] = [];
  const events = new EventTarget();
  const stored = new Map<string, string>();
  const history = {
    state: null as unknown,
    pushState: (state: unknown) => void (history.state = state),
    replaceState: (state: unknown) => void (history.state = state),
  };
  const globals = {
    location: new URL(address),
    // The page's clock is that of the test.
    Date,
    history,
    setTimeout: (...given: Parameters<typeof setTimeout>) => setTimeout(...given),
    clearTimeout: (timer: NodeJS.Timeout) => clearTimeout(timer),
    CustomEvent,
    addEventListener: events.addEventListener.bind(events),
    removeEventListener: events.removeEventListener.bind(events),
    dispatchEvent: events.dispatchEvent.bind(events),
    sessionStorage: {
      get length() {
        return stored.size;
      },
      key: (index: number) => [...stored.keys()][index] ?? null,
      removeItem: (key: string) => void stored.delete(key),
    },
    ReactNativeWebView: {
      postMessage(text: string) {
        posted.push(JSON.parse(text));
        onPost(text);
      },
    } as { postMessage: (text: string) => void } | undefined,
  };
  const context = vm.createContext(globals);
  vm.runInContext('var window = globalThis;', context);
  return {
    posted,
    stored,
    history,
    /** Runs a script as the web view or the page does, and gives its value. */
    run: <T = unknown>(script: string): T => vm.runInContext(script, context) as T,
    /** The app's answer to a request. */
    answer: (type: string, payload: unknown, requestId = posted.at(-1)?.requestId) =>
      events.dispatchEvent(new CustomEvent('app-message', { detail: { type, payload, requestId } })),
    fire: (event: string) => events.dispatchEvent(new Event(event)),
    globals,
  };
}
