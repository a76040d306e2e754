/*
 * Runs the player state against a recorder instead of a real view. Commands and callbacks land in
 * one log, so the expectations check their order as well as their content. The tests cover
 * repeated starts, events of older requests, and what may still happen after a stop or a failure.
 */
import { expect, it } from 'vitest';
import { createPlayerState, nextRequestId } from './playerState';

/**
 * Changes of request id and failure are merged into shown rather than logged. Calling take returns
 * the log and empties it, so each expectation sees only what came since the last one.
 */
function makePlayer() {
  const log: unknown[] = [];
  const first = nextRequestId();
  const shown = { requestId: first, failure: null as object | null };
  const player = createPlayerState(first, () => ({
    send: (...command) => log.push(command),
    onChange: (next) => Object.assign(shown, next),
    onLoadingChange: (isLoading) => log.push(isLoading ? 'loading' : 'loaded'),
    onFirstFrame: () => log.push('picture'),
    onError: () => log.push('failed'),
    onMessage: ({ message, code }) => log.push(message ?? code),
  }));
  return { player, log, shown, take: () => log.splice(0) };
}

it('sends a second wish to start under the same request while the first one loads, and none while it plays', () => {
  const { player, shown, take } = makePlayer();
  player.start();
  const { requestId } = shown;
  player.start();
  // Loading is reported once, since the second start finds the state already loading.
  expect(take()).toEqual(['loading', ['start', requestId], ['start', requestId]]);
  player.takeMessage({ message: 'firstFrame', requestId });
  player.start();
  expect(take()).toEqual(['loaded', 'picture', 'firstFrame']);
});

it('hears nothing more of a request once a newer one runs', () => {
  const { player, shown, take } = makePlayer();
  player.startPlayback();
  const old = shown.requestId;
  player.takeMessage({ message: 'firstFrame', requestId: old });
  player.restartPlayback();
  expect(shown.requestId).not.toBe(old);
  take();
  player.takeError({ requestId: old, code: 1 });
  // An id given as text is compared as a number, so this one is recognised as old too.
  player.takeMessage({ message: 'firstFrame', requestId: String(old) });
  expect(take()).toEqual([]);
  // An event without an id counts as belonging to the current request.
  player.takeMessage({ message: 'firstFrame' });
  expect(take()).toEqual(['loaded', 'picture', 'firstFrame']);
});

it('ignores what arrives after a stop, and shows a failure until it plays again', () => {
  const { player, shown, take } = makePlayer();
  player.beginLoading();
  player.stop();
  take();
  player.takeMessage({ message: 'start' });
  player.takeError({ code: 1 });
  expect([take(), shown.failure]).toEqual([[], null]);

  player.start();
  // The failure takes its code from arg1, while onMessage still receives the record with its own
  // code, after onError.
  player.takeMessage({ code: 103, arg1: 400036 });
  expect(shown.failure).toMatchObject({ code: 400036 });
  expect(take().slice(-3)).toEqual(['loaded', 'failed', 103]);
  // A late start event must not hide the failure; the explicit start below does clear it.
  player.takeMessage({ message: 'start' });
  expect(take()).toEqual([]);
  player.start();
  expect(shown.failure).toBeNull();
});
