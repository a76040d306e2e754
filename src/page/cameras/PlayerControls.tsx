/*
 * Draws the bar over the picture's lower edge and, in fullscreen, a second way out in the upper
 * left corner. It keeps no state: everything is read from the player's control object, and each
 * press calls back into it, except the download, which goes to the caller. Whether a recorded clip
 * is loaded decides what the bar offers. With a clip there are a progress row, play and pause, and
 * download; without one there is only the live picture to start or stop.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Slider } from '@/components/ui/Slider';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { formatHms } from '@/models/cameras/clips';
import type { CameraPlayerControl } from './useCameraPlayer';

type ButtonProps = { icon: IconName; label: string; onPress: () => void; disabled?: boolean };

/**
 * Takes the icon out and passes the rest on to the touchable, so the label, the press and the
 * disabled state need no wiring of their own.
 */
function Control({ icon, ...button }: ButtonProps) {
  return (
    <Touchable {...button} style={styles.button}>
      <Icon name={icon} />
    </Touchable>
  );
}

/** What can be done with the picture, over its lower edge. */
export function PlayerControls({ control, onDownload }: { control: CameraPlayerControl; onDownload: () => void }) {
  const { t } = useTranslation();
  const insets = useSafeAreaInsets();
  const { playback, isFullscreen, isLive, isMuted } = control;
  // A loaded clip takes precedence over the live flag: with a clip paused this is false, whatever
  // the live flag says.
  const isRunning = playback.clip ? !playback.isPaused : isLive;
  const say = (name: string) => t(`devices.cameraPlayer.${name}`);
  // In fullscreen the bar reaches into the notch and the rounded corners, so the insets are added:
  // with 44 on the left, the padding is 44 + 12 = 56. These single sides win over the horizontal
  // padding of the bar style. Outside fullscreen that style stands alone.
  const edge = isFullscreen ? { paddingLeft: insets.left + 12, paddingRight: insets.right + 12, paddingBottom: insets.bottom + 4 } : undefined;
  return (
    <>
      <View style={[styles.bar, edge]}>
        {playback.clip && <Progress control={control} />}
        <View style={styles.row}>
          {playback.clip ? (
            <Control icon={isRunning ? 'pause' : 'play'} label={say(isRunning ? 'pause' : 'play')} onPress={playback.toggle} />
          ) : (
            <Control icon={isRunning ? 'stop' : 'play'} label={say(isRunning ? 'stop' : 'play')} onPress={control.toggleLive} />
          )}
          <Control icon={isMuted ? 'volume-off' : 'volume-high'} label={say(isMuted ? 'unmute' : 'mute')} onPress={control.toggleSound} />
          <View style={{ flex: 1 }} />
          {playback.clip && <Control icon="download" label={say('download')} onPress={onDownload} />}
          <Control
            icon={isFullscreen ? 'fullscreen-exit' : 'fullscreen'}
            label={say(isFullscreen ? 'exitFullscreen' : 'enterFullscreen')}
            onPress={isFullscreen ? control.leaveFullscreen : control.enterFullscreen}
          />
        </View>
      </View>
      {isFullscreen && (
        <Corner top={insets.top + 12} left={insets.left + 12}>
          <Control icon="chevron-left" label={say('exitFullscreen')} onPress={control.leaveFullscreen} />
        </Corner>
      )}
    </>
  );
}

/**
 * Placed by its caller, because the distance depends on the insets, which a fixed style can't
 * know.
 */
const Corner = ({ top, left, children }: { top: number; left: number; children: ReactNode }) => <View style={[styles.corner, { top, left }]}>{children}</View>;

/**
 * Rendered only while a clip is loaded. Sliding reports each position through drag and leaves the
 * playing alone until the finger lets go, when seek gets the final one. A cancelled slide calls
 * drag with null, which gives up the dragged position without seeking.
 */
function Progress({ control: { playback } }: { control: CameraPlayerControl }) {
  const { t } = useTranslation();
  // The slider stands at the shown position, while the time on the left is the played one.
  const { played, total, shown } = playback;
  return (
    <View style={styles.progress}>
      <Text kind="caption" figures>
        {formatHms(played)}
      </Text>
      <Slider
        label={t('devices.cameraPlayer.position')}
        value={shown}
        max={total}
        valueText={formatHms}
        onStart={playback.drag}
        onChange={playback.drag}
        onCommit={playback.seek}
        onCancel={() => playback.drag(null)}
        style={{ flex: 1, height: 32 }}
      />
      <Text kind="caption" figures>
        {formatHms(total)}
      </Text>
    </View>
  );
}

/**
 * The progress row's negative margin draws it 6 closer to the buttons below, whose touch areas
 * would otherwise leave a wide gap.
 */
const styles = StyleSheet.create({
  bar: { position: 'absolute', left: 0, right: 0, bottom: 0, paddingHorizontal: 4, backgroundColor: 'rgba(0,0,0,0.4)' },
  row: { flexDirection: 'row', alignItems: 'center' },
  button: { width: 44, alignItems: 'center' },
  corner: { position: 'absolute', borderRadius: 22, backgroundColor: 'rgba(0,0,0,0.5)' },
  progress: { flexDirection: 'row', alignItems: 'center', gap: 4, paddingHorizontal: 10, marginBottom: -6 },
});
