import { useEventListener } from 'expo';
import type { VideoPlayer } from 'expo-video';
import { useState } from 'react';

/** Where the clip is, and how long it takes, in seconds. */
export function useClipTimes(player: VideoPlayer) {
  const toSeconds = (value: number) => (Number.isFinite(value) ? Math.max(0, value) : 0);
  const [duration, setDuration] = useState(toSeconds(player.duration));
  useEventListener(player, 'sourceLoad', (loaded) => setDuration(toSeconds(loaded.duration)));
  const [currentTime, setCurrentTime] = useState(toSeconds(player.currentTime));
  useEventListener(player, 'timeUpdate', (update) => setCurrentTime(toSeconds(update.currentTime)));
  return { currentTime, duration: duration || toSeconds(player.duration) };
}
