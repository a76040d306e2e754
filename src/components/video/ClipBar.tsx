import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { formatHms } from '@/models/cameras/clips';
import { IconButton } from '../ui/IconButton';
import { Slider } from '../ui/Slider';
import { Text } from '../ui/Text';
import type { ClipControls } from './ClipPlayer';
import { useClipTimes } from './useClipTimes';

export const CLIP_BAR_HEIGHT = 64;

type Props = ClipControls & {
  paused: boolean;
  muted: boolean;
  onTogglePlayback: () => void;
  onToggleMute: () => void;
  /** The picture rests while its place is being chosen. */
  onSeekingChange: (isSeeking: boolean) => void;
};

/** Plays, pauses, seeks and mutes a clip. */
export function ClipBar({ player, isReady, paused, muted, onTogglePlayback, onToggleMute, onSeekingChange }: Props) {
  const { t } = useTranslation('smartHome');
  const { currentTime, duration } = useClipTimes(player);
  const [preview, setPreview] = useState<number | null>(null);
  const canSeek = isReady && duration > 0;
  const shown = Math.min(preview ?? currentTime, duration);

  const seek = (value: number | null) => {
    setPreview(value);
    onSeekingChange(value !== null);
  };
  return (
    <View style={{ height: CLIP_BAR_HEIGHT, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 12, backgroundColor: '#0B0E13' }}>
      <IconButton
        icon={paused ? 'play' : 'pause'}
        label={t(paused ? 'smartLock.play' : 'smartLock.pause')}
        disabled={!isReady || preview !== null}
        onPress={onTogglePlayback}
      />
      <Text kind="caption" figures>
        {formatHms(shown)}
      </Text>
      <View style={{ flex: 1 }}>
        <Slider
          label={t('smartLock.playbackProgress')}
          value={shown}
          max={duration || 1}
          step={0.1}
          valueText={formatHms}
          disabled={!canSeek}
          onStart={seek}
          onChange={seek}
          onCancel={() => seek(null)}
          onCommit={(value) => {
            player.currentTime = value;
            seek(null);
          }}
        />
      </View>
      <Text kind="caption" figures>
        {formatHms(duration)}
      </Text>
      <IconButton icon={muted ? 'volume-off' : 'volume-high'} label={t(muted ? 'smartLock.unmute' : 'smartLock.mute')} onPress={onToggleMute} />
    </View>
  );
}
