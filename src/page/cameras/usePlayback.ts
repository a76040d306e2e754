import { useEffect, useRef, useState, type RefObject } from 'react';
import type { CameraPlayerHandle } from '@/components/cameras/CameraPlayer';
import { getProgress, type RecordClip } from '@/models/cameras/clips';

const POLL_MS = 1000;
/** The last picture stands before the clip's very end. */
const END_MS = 1000;
/** For a moment after a jump the old picture still stands, with its old time. */
const JUMP_MS = 1200;

const isSameClip = (one: RecordClip | null, other: RecordClip | null) =>
  one !== null && one.startTimeMs === other?.startTimeMs && one.endTimeMs === other.endTimeMs && one.source === other.source;

/** Where the chosen recording stands, and what can be done with it. Without one the camera shows live. */
export function usePlayback(player: RefObject<CameraPlayerHandle | null>) {
  const [clip, setClip] = useState<RecordClip | null>(null);
  const [isPaused, setPaused] = useState(false);
  const [hasEnded, setEnded] = useState(false);
  const [position, setPosition] = useState(0);
  const [dragged, setDragged] = useState<number | null>(null);
  /** The stream itself has ended: it can't be resumed. */
  const isOver = useRef(false);
  /** Infinity while a stream that begins has no picture yet. */
  const jumpedAt = useRef(-Infinity);

  const isDragging = dragged !== null;
  useEffect(() => {
    if (!clip) return undefined;
    let isStopped = false;
    const poll = async () => {
      const time = await player.current?.getOSDTime();
      if (isStopped || !time || !(time > 0) || isDragging || performance.now() - jumpedAt.current < JUMP_MS) return;
      setPosition(time);
      if (!hasEnded && time >= clip.endTimeMs - END_MS) {
        setPaused(true);
        setEnded(true);
      }
    };
    void poll();
    const timer = setInterval(() => void poll(), POLL_MS);
    return () => {
      isStopped = true;
      clearInterval(timer);
    };
  }, [clip, hasEnded, isDragging, player]);

  /** From the clip's start, or from where the stream broke off. */
  function restart(from: number) {
    player.current?.restartPlayback();
    if (from > 0) player.current?.seekPlayback(from);
    jumpedAt.current = Infinity;
    isOver.current = false;
    setPosition(from);
    setPaused(false);
    setEnded(false);
  }

  const progress = clip ? getProgress(clip, position) : { total: 1, played: 0 };
  return {
    clip,
    isPaused,
    position,
    ...progress,
    /** What the slider shows. */
    shown: dragged ?? progress.played,
    /** A recording, from its start, or null for the live picture. */
    choose(next: RecordClip | null) {
      if (isSameClip(clip, next)) {
        if (isPaused || jumpedAt.current !== Infinity) restart(0);
        return;
      }
      isOver.current = false;
      jumpedAt.current = Infinity;
      setClip(next);
      setPaused(false);
      setEnded(false);
      setPosition(0);
      setDragged(null);
    },
    end() {
      if (!clip) return;
      isOver.current = true;
      setPaused(true);
      setEnded(true);
      setPosition(clip.endTimeMs);
    },
    /** The picture of a stream that has just begun is there. */
    begin() {
      if (jumpedAt.current === Infinity) jumpedAt.current = performance.now();
    },
    /** The stream broke off: playing on begins it anew where it was. */
    fail() {
      isOver.current = true;
      setPaused(true);
    },
    toggle() {
      if (!clip) return;
      if (isPaused && (hasEnded || isOver.current)) {
        restart(hasEnded ? 0 : position);
        return;
      }
      if (isPaused) player.current?.resumePlayback();
      else player.current?.pausePlayback();
      setPaused(!isPaused);
    },
    drag: setDragged,
    /** Seconds from the clip's start. */
    seek(seconds: number) {
      if (!clip) return;
      const time = clip.startTimeMs + seconds * 1000;
      player.current?.seekPlayback(time);
      jumpedAt.current = Math.max(jumpedAt.current, performance.now());
      setPosition(time);
      setDragged(null);
      setEnded(false);
    },
  };
}
