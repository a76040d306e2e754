import { useEffect, useRef } from 'react';
import { PictureCanvas, type Picture } from '@/platform/canvas';
import { startPlayback } from './playback';
import { recordFrame } from './recordFrame';

/** Design time at which the animation visibly moves. */
const FIRST_FRAME_TIME = 0.3;

type Props = {
  initialPicture: Picture;
  width: number;
  height: number;
  durationMs: number;
  onFirstFrame?: () => void;
  onComplete?: () => void;
};

export function SplashPlayer({ initialPicture, width, height, durationMs, onFirstFrame, onComplete }: Props) {
  const canvas = useRef<{ show: (picture: Picture) => void }>(null);
  const callbacks = useRef({ onFirstFrame, onComplete });
  useEffect(() => {
    callbacks.current = { onFirstFrame, onComplete };
  });

  useEffect(() => {
    const frameAt = startPlayback(durationMs);
    let hasMoved = false;
    let request = requestAnimationFrame(function showFrame(timestamp) {
      const { time, isOver } = frameAt(timestamp);
      try {
        canvas.current?.show(recordFrame(width, height, time));
      } catch (error) {
        console.warn('[QuonSplash] 动画帧渲染失败，跳过开屏动画', error);
        callbacks.current.onComplete?.();
        return;
      }
      if (!hasMoved && time >= FIRST_FRAME_TIME) {
        hasMoved = true;
        callbacks.current.onFirstFrame?.();
      }
      if (isOver) callbacks.current.onComplete?.();
      else request = requestAnimationFrame(showFrame);
    });
    return () => cancelAnimationFrame(request);
  }, [width, height, durationMs]);

  return <PictureCanvas ref={canvas} initialPicture={initialPicture} />;
}
