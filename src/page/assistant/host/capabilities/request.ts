import { BRIDGE_EVENT_NAME } from '@/models/webBridge/messages';

/**
 * What every capability's script begins with. `ask` sends one request and settles once: by the app's answer with the
 * same id, by the caller's signal, or by the time limit. Signal and limit tell the app, where it has to stop something.
 */
const requestRoutines = String.raw`
  const pageId = Date.now().toString(36) + Math.random().toString(36).slice(2);
  let requests = 0;
  const nextRequestId = () => pageId + ':' + ++requests;
  const hasChannel = () => Boolean(window.ReactNativeWebView) && typeof window.ReactNativeWebView.postMessage === 'function';
  const canListen = () => typeof window.addEventListener === 'function';
  const post = (message) => window.ReactNativeWebView.postMessage(JSON.stringify(message));
  const isRecord = (value) => typeof value === 'object' && value !== null && !Array.isArray(value);
  const hasExactKeys = (value, keys) =>
    isRecord(value) && Object.keys(value).length === keys.length && keys.every((key) => Object.prototype.hasOwnProperty.call(value, key));
  const refuse = (code) => Promise.reject(new Error(code));

  const ask = ({ type, resultType, payload, limit, signal, cancelType, codes, read, onSettled }) =>
    new Promise((resolve, reject) => {
      const requestId = nextRequestId();
      let isSettled = false;
      const settle = (finish) => {
        if (isSettled) return;
        isSettled = true;
        clearTimeout(timer);
        window.removeEventListener('${BRIDGE_EVENT_NAME}', listen);
        if (signal) signal.removeEventListener('abort', abort);
        onSettled();
        finish();
      };
      const fail = (code) => settle(() => reject(new Error(code)));
      const stop = (code) => {
        try {
          if (cancelType) post({ type: cancelType, requestId });
        } catch (error) {}
        fail(code);
      };
      const listen = (event) => {
        const message = event.detail;
        if (!isRecord(message) || message.type !== resultType || message.requestId !== requestId) return;
        const answer = read(isRecord(message.payload) ? message.payload : {});
        if (typeof answer === 'string') fail(answer);
        else settle(() => resolve(answer));
      };
      const abort = () => stop(codes.cancelled);
      const timer = setTimeout(() => stop(codes.timeout), limit);
      window.addEventListener('${BRIDGE_EVENT_NAME}', listen);
      if (signal) signal.addEventListener('abort', abort, { once: true });
      try {
        post({ type, requestId, payload });
      } catch (error) {
        fail(codes.failed);
      }
    });
`;

/** A script that gives the page one interface; a page that has it already keeps it. */
export const buildCapabilityScript = (name: string, body: string) => `(function () {
  if (window.${name}) return;
${requestRoutines}${body}
  window.${name} = Object.freeze(Object.assign({ protocolVersion: 1 }, capability));
})();
true;`;
