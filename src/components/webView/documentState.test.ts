import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createDocumentState } from './documentState';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function openDocument() {
  const log: string[] = [];
  const state = createDocumentState({
    run: (script) => log.push(/"type":"(\w+)"/.exec(script)![1]!),
    showView: (isShown) => log.push(isShown ? 'new view' : 'no view'),
    events: () => ({ onReadyChange: (isReady) => log.push(isReady ? 'ready' : 'not ready'), onError: () => log.push('error') }),
  });
  const load = () => {
    state.loadStart();
    state.load();
    state.loadEnd();
  };
  /** What happened since the last look. */
  const look = () => log.splice(0);
  return { state, load, look };
}

it('delivers in order once the page is ready, then at once', () => {
  const { state, load, look } = openDocument();
  state.post({ type: 'a' });
  state.post({ type: 'b' });
  load();
  expect(look()).toEqual(['not ready', 'a', 'b', 'ready']);
  state.post({ type: 'c' });
  expect(look()).toEqual(['c']);
});

it.each([
  ['fails', (state: ReturnType<typeof createDocumentState>) => state.fail('onHttpError')],
  ['gives way to another', (state: ReturnType<typeof createDocumentState>) => state.loadStart()],
  ['is loaded again', (state: ReturnType<typeof createDocumentState>) => state.reload()],
])('never delivers to a later document when the one it was for %s', (_how, end) => {
  const { state, load, look } = openDocument();
  state.loadStart();
  state.post({ type: 'a' });
  end(state);
  state.loadEnd();
  load();
  expect(look()).not.toContain('a');
});

it.each([
  [
    'an error of the server',
    (state: ReturnType<typeof createDocumentState>, page: string) => {
      state.fail('onHttpError', page);
      state.loadStart(page);
      state.load();
      state.loadEnd();
    },
  ],
  [
    'a lost connection',
    (state: ReturnType<typeof createDocumentState>, page: string) => {
      state.load();
      state.loadEnd();
      state.fail('onError', page);
      state.loadEnd();
      state.loadStart(page);
    },
  ],
])('stays failed where the phone tells of the start after %s', (_why, failOnPhone) => {
  const { state, load, look } = openDocument();
  failOnPhone(state, 'https://service.test/page');
  expect([look().at(-1), state.isLoading()]).toEqual(['not ready', false]);
  state.reload();
  load();
  expect(look()).toContain('ready');
});

it('starts again after two crashes, but not after a third in a row', () => {
  const { state, load, look } = openDocument();
  const crash = () => {
    load();
    look();
    state.renderProcessGone();
    vi.advanceTimersByTime(119);
    const before = look();
    vi.advanceTimersByTime(1);
    return [...before, ...look()];
  };
  expect(crash()).toEqual(['not ready', 'no view', 'new view']);
  expect(crash()).toEqual(['not ready', 'no view', 'new view']);
  expect(crash()).toEqual(['not ready', 'no view', 'error']);
  vi.advanceTimersByTime(30_000);
  expect(crash()).toEqual(['not ready', 'no view', 'new view']);
});
