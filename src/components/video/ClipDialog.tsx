import { useIsFocused } from 'expo-router';
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CloseButton } from '../ui/CloseButton';
import { ModalLayer } from '../ui/ModalLayer';
import { Clip } from './Clip';
import { CLIP_BAR_HEIGHT, ClipBar } from './ClipBar';
import type { ClipPlayerProps } from './ClipPlayer';

const ABOVE = 60;

type ContentProps = Pick<ClipPlayerProps, 'source' | 'settles' | 'failureText'>;
type Props = ContentProps & { open: boolean; onClose: () => void };

/** A clip over the whole screen. Each opening starts it anew, without sound. */
export function ClipDialog({ open, onClose, ...clip }: Props) {
  const { t } = useTranslation('smartHome');
  const { top } = useSafeAreaInsets();
  // It doesn't stay above the next screen, such as one that a notification opens.
  const isFocused = useIsFocused();
  useEffect(() => {
    if (open && !isFocused) onClose();
  }, [open, isFocused, onClose]);
  return (
    <ModalLayer open={open} label={t('smartLock.playEvent')} onRequestClose={onClose} dismissOnOverlayPress overlayColor="rgba(0,0,0,0.94)">
      <Content {...clip} />
      <View style={{ position: 'absolute', top: top + 8, right: 12 }}>
        <CloseButton onPress={onClose} />
      </View>
    </ModalLayer>
  );
}

function Content(clip: ContentProps) {
  const window = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  const [isPaused, setPaused] = useState(false);
  const [isMuted, setMuted] = useState(true);
  const [isSeeking, setSeeking] = useState(false);
  const room = Math.max(0, window.height - top - ABOVE - Math.max(bottom, 12) - CLIP_BAR_HEIGHT);
  const width = Math.min(window.width, (room * 16) / 9);
  return (
    <View pointerEvents="box-none" style={{ flex: 1, alignItems: 'center', justifyContent: 'center' }}>
      <View style={{ width, height: (width * 9) / 16 + CLIP_BAR_HEIGHT }}>
        <Clip
          {...clip}
          loop
          muted={isMuted}
          paused={isPaused || isSeeking}
          renderControls={(controls) => (
            <ClipBar
              {...controls}
              paused={isPaused}
              muted={isMuted}
              onTogglePlayback={() => setPaused(!isPaused)}
              onToggleMute={() => setMuted(!isMuted)}
              onSeekingChange={setSeeking}
            />
          )}
        />
      </View>
    </View>
  );
}
