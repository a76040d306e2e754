/*
 * Builds, once at load, the text of a script that lets the page turn chart fullscreen on and off
 * and hear of changes. Enter and exit share one queue with a single request in flight: `goOn`
 * posts the next one, and the app's answer, a ten second timer or a failed post ends it through
 * `succeed` or `fail`, which call `goOn` again. `needsExit` outlives the requests and bars new
 * enters while the state of the screen is in doubt. The bridge listener stays attached just while
 * a request or a subscriber needs it.
 */
import { BRIDGE_EVENT_NAME } from '@/models/webBridge/messages';
import { buildCapabilityScript } from './request';

/**
 * An enter without an answer is rejected with `CHART_FULLSCREEN_TIMEOUT` after 10000 ms; the queue
 * is cancelled and an automatic exit is posted. Until an exit succeeds, a new enter gets
 * `CLEANUP_REQUIRED`. An automatic exit that fails queues no other, so failures can't loop. An
 * enter that failed with `active: false` needs no cleanup. `exit` drops an enter in flight before
 * it queues itself, so it needn't wait for that answer; a late one carries an old id and is
 * ignored. `tell` swallows what a subscriber throws, or `goOn` after it would not run.
 */
const script = buildCapabilityScript(
  '__ENERGY_AGENT_CHART_FULLSCREEN__',
  String.raw`
  const prefix = 'CHART_FULLSCREEN_';
  const subscribers = new Set();
  let inFlight = null;
  let queue = [];
  // The phone may still stand on its side: nothing enters until an exit has succeeded.
  let needsExit = false;
  let isListening = false;

  const reject = (request, code) => request.reject && request.reject(new Error(prefix + code));
  const tell = (active) =>
    Array.from(subscribers).forEach((subscriber) => {
      try {
        subscriber({ active });
      } catch (error) {}
    });
  const cancelQueued = (isCancelled) => {
    const cancelled = queue.filter(isCancelled);
    queue = queue.filter((request) => !isCancelled(request));
    cancelled.forEach((request) => reject(request, 'CANCELLED'));
  };
  const isEnter = (request) => request.active;

  function takeFromFlight() {
    const request = inFlight;
    clearTimeout(request.timer);
    inFlight = null;
    return request;
  }
  function dropEnterInFlight() {
    if (inFlight && inFlight.active) reject(takeFromFlight(), 'CANCELLED');
  }

  function goOn() {
    if (!inFlight && queue.length > 0) {
      const request = (inFlight = queue.shift());
      request.requestId = nextRequestId();
      request.timer = setTimeout(() => fail('TIMEOUT'), 10000);
      listenIfNeeded();
      try {
        post({ type: 'energy-agent/chart-fullscreen-' + (request.active ? 'enter' : 'exit'), requestId: request.requestId });
      } catch (error) {
        fail('UNAVAILABLE');
      }
    }
    listenIfNeeded();
  }

  function succeed() {
    const request = takeFromFlight();
    if (!request.active) needsExit = false;
    if (request.resolve) request.resolve({ active: request.active });
    tell(request.active);
    goOn();
  }

  function fail(code, isKnownInactive) {
    const request = takeFromFlight();
    reject(request, code);
    if (request.isAutomatic || (!request.active && code === 'FAILED')) {
      needsExit = true;
      cancelQueued(isEnter);
    } else if (!(request.active && isKnownInactive)) {
      needsExit = true;
      cancelQueued(() => true);
      queue.push({ active: false, isAutomatic: true });
    }
    goOn();
  }

  function listen(event) {
    const message = event.detail;
    if (!isRecord(message)) return;
    const answer = isRecord(message.payload) ? message.payload : {};
    if (message.type === 'energy-agent/chart-fullscreen-change' && answer.active === false) {
      cancelQueued(isEnter);
      dropEnterInFlight();
      tell(false);
      goOn();
      return;
    }
    if (message.type !== 'energy-agent/chart-fullscreen-result' || !inFlight || message.requestId !== inFlight.requestId) return;
    if (answer.outcome === 'succeeded' && answer.active === inFlight.active) succeed();
    else if (answer.outcome === 'failed') fail('FAILED', answer.active === false);
    else fail('INVALID_RESPONSE');
  }

  function listenIfNeeded() {
    const isNeeded = Boolean(inFlight) || queue.length > 0 || subscribers.size > 0;
    if (isNeeded === isListening || !canListen()) return;
    isListening = isNeeded;
    if (isNeeded) window.addEventListener('${BRIDGE_EVENT_NAME}', listen);
    else window.removeEventListener('${BRIDGE_EVENT_NAME}', listen);
  }

  function request(active) {
    if (!hasChannel() || !canListen()) return refuse(prefix + 'UNAVAILABLE');
    if (active && needsExit) return refuse(prefix + 'CLEANUP_REQUIRED');
    return new Promise((resolve, reject) => {
      queue.push({ active, resolve, reject });
      goOn();
    });
  }

  const capability = {
    enter: () => request(true),
    exit() {
      needsExit = true;
      cancelQueued(isEnter);
      dropEnterInFlight();
      return request(false);
    },
    subscribe(subscriber) {
      if (typeof subscriber !== 'function') throw new TypeError(prefix + 'INVALID_LISTENER');
      subscribers.add(subscriber);
      listenIfNeeded();
      return () => {
        subscribers.delete(subscriber);
        listenIfNeeded();
      };
    },
  };`,
);

/** Shows a chart over the whole screen, on its side. */
export const buildChartFullscreenBridgeScript = () => script;
