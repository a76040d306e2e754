import { useEvent } from 'expo';
import { useIsFocused } from 'expo-router';
import { useVideoPlayer, VideoView, type VideoPlayer, type VideoSource } from 'expo-video';
import { useEffect, useState, useSyncExternalStore, type ReactNode } from 'react';
import { AppState, StyleSheet, View } from 'react-native';
import { VideoCover } from './VideoCover';

const LOAD_LIMIT_MS = 12_000;
const REPORT_SECONDS = 0.25;

export type ClipControls = { player: VideoPlayer; isReady: boolean };
export type ClipPlayerProps = {
  source: VideoSource;
  muted?: boolean;
  paused?: boolean;
  /** Begins again at its end. */
  loop?: boolean;
  /** Stands below the picture. */
  renderControls?: (controls: ClipControls) => ReactNode;
};

function subscribe(listener: () => void) {
  const subscription = AppState.addEventListener('change', listener);
  return () => subscription.remove();
}

/** Plays a clip while its screen is in view and the app in the foreground. */
export default function ClipPlayer({ source, muted = true, paused = false, loop = false, renderControls }: ClipPlayerProps) {
  const isFocused = useIsFocused();
  const isActive = useSyncExternalStore(subscribe, () => AppState.currentState === 'active');
  const player = useVideoPlayer(source, (made) => {
    made.loop = loop;
    made.muted = muted;
    made.timeUpdateEventInterval = renderControls ? REPORT_SECONDS : 0;
  });
  const { status } = useEvent(player, 'statusChange', { status: player.status });
  const isReady = status === 'readyToPlay';
  const [isOverdue, setOverdue] = useState(false);
  if (isReady && isOverdue) setOverdue(false);
  useEffect(() => {
    if (isReady || status === 'error') return undefined;
    const timer = setTimeout(() => setOverdue(true), LOAD_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [isReady, status]);

  useEffect(() => {
    player.muted = muted;
  }, [player, muted]);
  const isPlaying = isReady && isFocused && isActive && !paused;
  useEffect(() => {
    if (isPlaying) player.play();
    else player.pause();
  }, [player, isPlaying]);

  return (
    <View style={{ flex: 1 }}>
      <View style={{ flex: 1 }}>
        <VideoView
          player={player}
          nativeControls={false}
          contentFit="contain"
          allowsPictureInPicture={false}
          style={[StyleSheet.absoluteFill, { width: '100%', height: '100%' }]}
        />
        {!isReady && <VideoCover hasFailed={status === 'error' || isOverdue} />}
      </View>
      {renderControls?.({ player, isReady })}
    </View>
  );
}
