/*
 * Keeps one player's state, request id and last failure, and translates between callers and the
 * view. Starting settles the request id, announces it and then sends the command with it. Events
 * coming back are checked against that id before they may change anything. The callbacks are
 * fetched anew for each report, so the owner can replace them at any time.
 */
import type { Loose } from '@/lib/read';
import { getPlayerFailure, getPlayerMessageType } from '@/models/cameras/playerErrors';
import type { PlayerCommand } from '@/platform/camera';

type PlaybackState = 'idle' | 'loading' | 'playing' | 'error' | 'stopped';

type Events = {
  /** The view is to run a command. */
  send: (command: PlayerCommand, ...given: number[]) => void;
  /** The request that the view belongs to now, and what it last failed with. */
  onChange: (shown: { requestId: number; failure: Loose | null }) => void;
  onLoadingChange?: (isLoading: boolean) => void;
  onFirstFrame?: () => void;
  onError?: (error: Loose) => void;
  onMessage?: (message: Loose) => void;
};

/**
 * The first id handed out is 1, which leaves 0 free to mean that an event names no request.
 */
let lastId = 0;

/** One count for all players of the app: an event of one can never pass for another's. */
export const nextRequestId = () => ++lastId;

/** What a player is doing. Events of requests that a newer one has taken over from change nothing. */
export function createPlayerState(firstId: number, events: () => Events) {
  let state: PlaybackState = 'idle';
  let requestId = firstId;
  let failure: Loose | null = null;

  const show = () => events().onChange({ requestId, failure });

  // Loading is reported only on crossing into or out of it: loading to playing reports false,
  // while loading to loading or idle to stopped reports nothing.
  function enter(next: PlaybackState) {
    const wasLoading = state === 'loading';
    state = next;
    if (wasLoading !== (next === 'loading')) events().onLoadingChange?.(next === 'loading');
  }

  function clearFailure() {
    if (!failure) return;
    failure = null;
    show();
  }

  function beginLoading(isForced = false) {
    if (state === 'playing' && !isForced) return;
    clearFailure();
    enter('loading');
  }

  function requestPlay(command: 'start' | 'startPlayback', isForced = false) {
    if (state === 'playing' && !isForced) return;
    // A repeated start while loading keeps its id, so request 7 is sent again as 7. A forced
    // restart takes a new id even then, which makes events of the earlier run outdated.
    if (isForced || state !== 'loading') requestId = nextRequestId();
    show();
    beginLoading(isForced);
    events().send(command, requestId);
  }

  function stop(command: 'stop' | 'stopPlayback') {
    // The state changes before the command goes out, so start events and errors that the view
    // raises in reply already find it stopped and are ignored.
    enter('stopped');
    events().send(command);
  }

  // A missing id becomes 0 and passes as current; "12" matches request 12.
  const isCurrent = (record: Loose) => [0, requestId].includes(Number(record.requestId || 0));

  function fail(error: Loose) {
    if (state === 'stopped') return;
    enter('error');
    failure = error;
    show();
    events().onError?.(error);
  }

  function takeMessage(message: Loose) {
    if (!isCurrent(message)) return;
    const type = getPlayerMessageType(message, 'android');
    if (type === 'start') {
      // Returning here also keeps the message from onMessage. Neither a stop nor a failure is
      // undone by a start event that arrives late.
      if (state === 'stopped' || state === 'error') return;
      beginLoading();
    } else if (type === 'firstFrame' && (state === 'idle' || state === 'loading')) {
      // A further first frame while playing, or one after a stop, changes no state but still
      // reaches onMessage below.
      enter('playing');
      clearFailure();
      events().onFirstFrame?.();
    } else if (type === 'error') fail(getPlayerFailure(message));
    else if (type === 'stop' || type === 'ended') enter('stopped');
    events().onMessage?.(message);
  }

  return {
    beginLoading,
    start: () => requestPlay('start'),
    startPlayback: () => requestPlay('startPlayback'),
    restartPlayback: () => requestPlay('startPlayback', true),
    stop: () => stop('stop'),
    stopPlayback: () => stop('stopPlayback'),
    takeError: (error: Loose) => {
      if (isCurrent(error)) fail(error);
    },
    takeMessage,
  };
}
