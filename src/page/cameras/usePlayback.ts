import { useEffect, useRef, useState, type RefObject } from 'react';
import type { CameraPlayerHandle } from '@/components/cameras/CameraPlayer';
import { getProgress, type RecordClip } from '@/models/cameras/clips';

const POLL_MS = 1000;
/** The last picture stands before the clip's very end. */
const END_MS = 1000;
/** For a moment after a jump the old picture still stands, with its old time. */
const JUMP_MS = 1200;

/** Where the chosen recording stands, and what can be done with it. Without one the camera shows live. */
export function usePlayback(player: RefObject<CameraPlayerHandle | null>) {
  const [clip, setClip] = useState<RecordClip | null>(null);
  const [isPaused, setPaused] = useState(false);
  const [hasEnded, setEnded] = useState(false);
  const [position, setPosition] = useState(0);
  const [dragged, setDragged] = useState<number | null>(null);
  /** The stream itself has ended: it can't be resumed. */
  const isOver = useRef(false);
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

  const progress = clip ? getProgress(clip, position) : { total: 1, played: 0 };
  return {
    clip,
    isPaused,
    position,
    ...progress,
    /** What the slider shows. */
    shown: dragged ?? progress.played,
    /** Another recording, or null for the live picture. */
    choose(next: RecordClip | null) {
      isOver.current = false;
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
    /** The stream broke off: playing on begins it anew where it was. */
    fail() {
      isOver.current = true;
      setPaused(true);
    },
    toggle() {
      if (!clip) return;
      if (!isPaused) player.current?.pausePlayback();
      else if (hasEnded || isOver.current) {
        player.current?.restartPlayback();
        if (hasEnded) setPosition(clip.startTimeMs);
        else player.current?.seekPlayback(position);
        isOver.current = false;
      } else player.current?.resumePlayback();
      setPaused(!isPaused);
      setEnded(false);
    },
    drag: setDragged,
    /** Seconds from the clip's start. */
    seek(seconds: number) {
      if (!clip) return;
      const time = clip.startTimeMs + seconds * 1000;
      player.current?.seekPlayback(time);
      jumpedAt.current = performance.now();
      setPosition(time);
      setDragged(null);
      setEnded(false);
    },
  };
}

export type Playback = ReturnType<typeof usePlayback>;
