/*
 * Runs the generated bridge scripts in a separate realm and looks at what the page hears and what
 * it posts back. Parsing and serializing are checked on plain texts. The page cases depend on the
 * order of calls: the bootstrap creates the inbox, delivery scripts fill it, and listeners hear
 * only what comes after them.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { buildBridgeBootstrapScript, buildPostMessageScript, parseWebViewBridgeMessage } from './messages';
import { openTestPage } from './page.fixture';
import { serializeWebViewBridgeMessage } from './uncalled/messages';

// History reports wait in a zero timeout. The fixture looks up the timer function at each call, so
// the fake clock also governs timers that are set inside the page.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it.each([
  ['[]', null],
  ['null', null],
  ['{"type":""}', null],
  ['{"type":7}', null],
  ['ready', null],
  ['{"type":"x","requestId":5,"extra":1}', { type: 'x' }],
  ['{"type":"x","payload":null,"requestId":"a"}', { type: 'x', payload: null, requestId: 'a' }],
])('reads %s', (text, message) => {
  expect(parseWebViewBridgeMessage(text)).toEqual(message);
});

it('leaves out what a message has not', () => {
  expect(serializeWebViewBridgeMessage({ type: 'x', payload: undefined, requestId: undefined })).toBe('{"type":"x"}');
});

it('keeps messages for a page that listens later, and tells one that listens now', () => {
  const page = openTestPage();
  page.run(buildBridgeBootstrapScript());
  page.run(buildPostMessageScript({ type: 'first', payload: '</script>\u2028"' }));
  page.run(`var heard = []; __COMMON_WEBVIEW_BRIDGE__.onMessage = (message) => heard.push(message.type);
    addEventListener('app-message', ({ detail }) => heard.push(detail.type + '!'));`);
  // Phones run the script again at the end of the load.
  page.run(buildBridgeBootstrapScript());
  page.run(buildPostMessageScript({ type: 'second' }));
  // The first message came before there was a listener. For the second, the event goes out before
  // onMessage is called; the repeated bootstrap has kept the handler and the queue.
  expect(page.run('heard.join()')).toBe('second!,second');
  const queue = () => JSON.parse(page.run('JSON.stringify(__COMMON_WEBVIEW_BRIDGE__.consumeQueue())'));
  // Hearing a message does not take it off the queue, so both are still there; consumeQueue then
  // empties it.
  expect(queue()).toEqual([{ type: 'first', payload: '</script>\u2028"' }, { type: 'second' }]);
  expect(queue()).toEqual([]);
});

// Without the bootstrap there is no bridge object, so the delivery script dispatches the event
// itself and nothing is queued.
it('tells a page without an inbox by an event alone', () => {
  const page = openTestPage();
  page.run(`var heard = ''; addEventListener('app-message', ({ detail }) => (heard = detail.payload.a));`);
  page.run(buildPostMessageScript({ type: 'x', payload: { a: 'b' } }));
  expect(page.run('heard')).toBe('b');
});

it('reports once for each step whether the page can go back', () => {
  const page = openTestPage();
  page.run(buildBridgeBootstrapScript());
  page.run(buildBridgeBootstrapScript());
  // Runs the waiting timers, then empties the posted list, so that each call sees only the reports
  // since the last one.
  const reports = () => {
    vi.runAllTimers();
    return page.posted.splice(0).map(({ type, payload }) => [type, (payload as { canGoBack: boolean }).canGoBack]);
  };
  // Two bootstraps give one report, because the second stops at the navigationTrackingInstalled
  // mark; otherwise pushState would be wrapped twice and report twice.
  expect(reports()).toEqual([['webview.navigation-state', false]]);
  page.run(`history.pushState({ back: '/list' }, '', '/item')`);
  expect(reports()).toEqual([['webview.navigation-state', true]]);
  page.run(`history.replaceState({ back: null }, '', '/list')`);
  expect(reports()).toEqual([['webview.navigation-state', false]]);
  page.fire('popstate');
  expect(reports()).toHaveLength(1);
});
