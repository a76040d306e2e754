import { useEvent } from 'expo';
import { useIsFocused } from 'expo-router';
import { useVideoPlayer, VideoView, type VideoPlayer, type VideoSource } from 'expo-video';
import { useEffect, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useIsAppActive } from '@/hooks/useIsAppActive';
import { VideoCover } from './VideoCover';

const LOAD_LIMIT_MS = 12_000;
const REPORT_SECONDS = 0.25;
const SETTLING_MS = 1000;

export type ClipControls = { player: VideoPlayer; isReady: boolean };
export type ClipPlayerProps = {
  source: VideoSource;
  muted?: boolean;
  paused?: boolean;
  /** Begins again at its end. */
  loop?: boolean;
  /** Stays covered for its first second: a door's picture comes up calmly, not in the middle of a movement. */
  settles?: boolean;
  /** Says that there is nothing to see; a general text when absent. */
  failureText?: string;
  /** Stands below the picture. */
  renderControls?: (controls: ClipControls) => ReactNode;
};

/** Plays a clip while its screen is in view and the app in the foreground. */
export default function ClipPlayer({ source, muted = true, paused = false, loop = false, settles = false, failureText, renderControls }: ClipPlayerProps) {
  const isFocused = useIsFocused();
  const isActive = useIsAppActive();
  const player = useVideoPlayer(source, (made) => {
    made.loop = loop;
    made.muted = muted;
    made.timeUpdateEventInterval = renderControls ? REPORT_SECONDS : 0;
  });
  const { status } = useEvent(player, 'statusChange', { status: player.status });
  // A browser says only once that it can't play a clip, perhaps before anybody listens: the view comes after that.
  const [isHeard, setHeard] = useState(false);
  useEffect(() => setHeard(true), []);
  const [isSettled, setSettled] = useState(!settles);
  useEffect(() => {
    if (!settles) return undefined;
    const timer = setTimeout(() => setSettled(true), SETTLING_MS);
    return () => clearTimeout(timer);
  }, [settles]);
  const isLoaded = status === 'readyToPlay';
  const isReady = isLoaded && isSettled;
  const [isOverdue, setOverdue] = useState(false);
  if (isLoaded && isOverdue) setOverdue(false);
  useEffect(() => {
    if (isLoaded || status === 'error') return undefined;
    const timer = setTimeout(() => setOverdue(true), LOAD_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [isLoaded, status]);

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
        {isHeard && (
          <VideoView
            player={player}
            nativeControls={false}
            contentFit="contain"
            allowsPictureInPicture={false}
            style={[StyleSheet.absoluteFill, { width: '100%', height: '100%' }]}
          />
        )}
        {!isReady && <VideoCover hasFailed={status === 'error' || isOverdue} failureText={failureText} />}
      </View>
      {renderControls?.({ player, isReady })}
    </View>
  );
}
