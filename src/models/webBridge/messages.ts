import { isRecord, parseJson } from '@/lib/read';
import { toScriptValue } from './scripts';

/** The window event that carries a message from the app to the page. */
export const BRIDGE_EVENT_NAME = 'app-message';
/** Tells the app, after every change of the page's history, whether the page can go back. */
export const WEBVIEW_NAVIGATION_MESSAGE = 'webview.navigation-state';

/** What the app and a hosted page tell each other, in both directions. */
export type WebViewBridgeMessage = {
  type: string;
  payload?: unknown;
  /** Pairs a request with its answer. */
  requestId?: string;
};

/** Reads what a page posted; null when it is no message. */
export function parseWebViewBridgeMessage(text: string): WebViewBridgeMessage | null {
  const value = parseJson(text);
  if (!isRecord(value) || typeof value.type !== 'string' || value.type === '') return null;
  return {
    type: value.type,
    ...('payload' in value && { payload: value.payload }),
    ...(typeof value.requestId === 'string' && { requestId: value.requestId }),
  };
}

const bootstrap = `(function () {
  var bridge = window.__COMMON_WEBVIEW_BRIDGE__;
  if (!bridge) {
    bridge = window.__COMMON_WEBVIEW_BRIDGE__ = {
      queue: [],
      onMessage: null,
      consumeQueue: function () {
        return bridge.queue.splice(0);
      },
      dispatch: function (message) {
        bridge.queue.push(message);
        try {
          window.dispatchEvent(new CustomEvent('${BRIDGE_EVENT_NAME}', { detail: message }));
        } catch (error) {}
        if (typeof bridge.onMessage === 'function') bridge.onMessage(message);
      },
    };
  }
  if (bridge.navigationTrackingInstalled) return;
  bridge.navigationTrackingInstalled = true;
  // Hosted pages keep their previous entry in the state of the present one. The page's own change ends first.
  function report() {
    setTimeout(function () {
      try {
        var state = window.history.state;
        var message = { type: '${WEBVIEW_NAVIGATION_MESSAGE}', payload: { canGoBack: Boolean(state && state.back) } };
        window.ReactNativeWebView.postMessage(JSON.stringify(message));
      } catch (error) {}
    }, 0);
  }
  ['pushState', 'replaceState'].forEach(function (name) {
    var change = window.history[name];
    window.history[name] = function () {
      var result = change.apply(this, arguments);
      report();
      return result;
    };
  });
  window.addEventListener('popstate', report);
  window.addEventListener('hashchange', report);
  report();
})();
true;`;

/** Runs before the page's own content: gives the page its inbox and follows its history. */
export const buildBridgeBootstrapScript = () => bootstrap;

/** Delivers one message to the page. */
export function buildPostMessageScript(message: WebViewBridgeMessage): string {
  return `(function () {
  var message = ${toScriptValue(message)};
  var bridge = window.__COMMON_WEBVIEW_BRIDGE__;
  if (bridge && typeof bridge.dispatch === 'function') {
    bridge.dispatch(message);
    return;
  }
  try {
    window.dispatchEvent(new CustomEvent('${BRIDGE_EVENT_NAME}', { detail: message }));
  } catch (error) {}
})();
true;`;
}
