import { useEffect, useMemo, useRef } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { INITIAL_TIME } from './playback';
import { recordFrame } from './recordFrame';
import { SplashPlayer } from './SplashPlayer';

export type QuonSplashProps = {
  /** The animation has begun to move. */
  onFirstFrame?: () => void;
  onComplete?: () => void;
  durationMs?: number;
};

function recordInitialPicture(width: number, height: number) {
  try {
    return recordFrame(width, height, INITIAL_TIME);
  } catch (error) {
    console.warn('[QuonSplash] 首帧渲染失败，跳过开屏动画', error);
    return null;
  }
}

/** The logo animation, as large as the window. */
export function QuonSplash({ onFirstFrame, onComplete, durationMs = 4500 }: QuonSplashProps) {
  const window = useWindowDimensions();
  const width = Math.max(1, Math.round(window.width));
  const height = Math.max(1, Math.round(window.height));
  const initialPicture = useMemo(() => recordInitialPicture(width, height), [width, height]);
  const complete = useRef(onComplete);
  useEffect(() => {
    complete.current = onComplete;
  });
  useEffect(() => {
    if (!initialPicture) complete.current?.();
  }, [initialPicture]);

  return (
    <View style={StyleSheet.absoluteFill}>
      {initialPicture && <SplashPlayer key={`${width}x${height}`} {...{ initialPicture, width, height, durationMs, onFirstFrame, onComplete }} />}
    </View>
  );
}
