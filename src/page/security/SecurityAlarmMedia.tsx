/*
 * Shows an alarm's picture or clip as a thumbnail and, once pressed, in a full-screen dialog.
 * Thumbnail and picture dialog share one Picture state, so whichever fails to load first starts
 * the same recovery: the stored address is tried, then the one the resolver returns, then the
 * picture counts as failed until a retry starts over. Clips skip all this and go straight to the
 * clip dialog. Zooming and moving happen in shared values, outside React's renders.
 */
import { useIsFocused } from 'expo-router';
import { useCallback, useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { AppState, Image, useWindowDimensions, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CloseButton } from '@/components/ui/CloseButton';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Icon } from '@/components/ui/Icon';
import { ModalLayer } from '@/components/ui/ModalLayer';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { ClipDialog } from '@/components/video/ClipDialog';
import { clamp } from '@/lib/clamp';
import { colors } from '@/lib/colors';
import { onSignOfLife } from '@/queries/useRecovery';
import type { AlarmMediaItem } from './alarmMedia';

/**
 * The caller treats a rejection and an empty string alike, as a picture that can't be had.
 */
export type ImageResolver = (uri: string, deviceId: string) => Promise<string>;
type Props = { media: AlarmMediaItem; resolveImage: ImageResolver };
/**
 * isResolved records that the resolver has had its turn, which keeps a resolved address that fails
 * as well from being resolved again without end.
 */
type Picture = { uri: string; state: 'shown' | 'resolving' | 'failed'; isResolved: boolean };

const asStored = ({ uri }: AlarmMediaItem): Picture => ({ uri, state: 'shown', isResolved: false });

/** A picture or clip of an alarm, small, and over the whole screen once it is pressed. */
export function SecurityAlarmMedia({ media, resolveImage }: Props) {
  const { t } = useTranslation();
  const isFocused = useIsFocused();
  const [isOpen, setOpen] = useState(false);
  const [picture, setPicture] = useState<Picture>(() => asStored(media));
  const isVideo = media.type === 'video';
  // Closes during render as soon as the page loses focus, so the dialog doesn't stay above the
  // next page. The check on isOpen is what keeps this from looping.
  if (!isFocused && isOpen) setOpen(false);
  const isMounted = useRef(true);
  useEffect(() => {
    // Set here as well as at the start, because React's strict mode runs the cleanup and then the
    // effect again on the same component, which would leave it false.
    isMounted.current = true;
    const subscription = AppState.addEventListener('change', (state) => state !== 'active' && setOpen(false));
    return () => {
      isMounted.current = false;
      subscription.remove();
    };
  }, []);

  // It may have failed for want of a connection.
  const retry = useCallback(() => setPicture((last) => (last.state === 'failed' ? asStored(media) : last)), [media]);
  // What onSignOfLife returns serves as the effect's cleanup. The retry touches a failed picture
  // alone; one that is shown or being resolved stays as it is.
  useEffect(() => onSignOfLife(retry), [retry]);

  /** A picture that can't be shown as it is may be stored under its camera's code. */
  async function onError(failed: string) {
    // Thumbnail and dialog both report here. An error for an address since replaced, or one that
    // comes while resolving or after failure, changes nothing.
    if (picture.state !== 'shown' || failed !== picture.uri) return;
    // Only an explicit false rules out the resolver; with encrypted undefined it is still tried.
    if (picture.isResolved || media.encrypted === false) {
      setPicture({ ...picture, state: 'failed' });
      return;
    }
    // The address stays the same meanwhile, so the image remains mounted beneath the spinner.
    setPicture({ ...picture, state: 'resolving' });
    const uri = await resolveImage(media.uri, media.deviceId ?? '').catch(() => '');
    // Resolving may outlast the component, hence the check. On success the new address is shown;
    // on failure the stored one is kept, marked as failed, for a later retry to start from.
    if (isMounted.current) setPicture({ uri: uri || media.uri, state: uri ? 'shown' : 'failed', isResolved: true });
  }

  return (
    <>
      <Touchable
        label={t(isVideo ? 'security.media.viewVideo' : 'security.media.viewImage')}
        onPress={() => {
          // Opening is also a fresh attempt: a failed picture goes back to its stored address
          // before the dialog appears.
          retry();
          setOpen(true);
        }}
        style={{ width: 58, height: 48, borderRadius: 8, overflow: 'hidden', alignItems: 'center', backgroundColor: '#30363D' }}
      >
        {!isVideo && picture.state !== 'failed' && (
          <Image
            source={{ uri: picture.uri }}
            onError={() => void onError(picture.uri)}
            style={{ position: 'absolute', top: 0, left: 0, width: '100%', height: '100%' }}
          />
        )}
        {picture.state === 'resolving' ? (
          <CupertinoActivityIndicator color={colors.quiet} />
        ) : isVideo ? (
          <Icon name="play" size={26} />
        ) : (
          picture.state === 'failed' && <Icon name="camera-off-outline" size={24} color={colors.quiet} />
        )}
      </Touchable>
      {isVideo ? (
        <ClipDialog open={isOpen} onClose={() => setOpen(false)} source={media.uri} failureText={t('security.media.unavailable')} />
      ) : (
        <PictureDialog open={isOpen} onClose={() => setOpen(false)} picture={picture} onError={(uri) => void onError(uri)} />
      )}
    </>
  );
}

type DialogProps = { open: boolean; onClose: () => void; picture: Picture; onError: (uri: string) => void };

/**
 * The image is keyed by its address, so when a resolved one replaces the stored one, zoom,
 * position and proportions start afresh.
 */
function PictureDialog({ open, onClose, picture, onError }: DialogProps) {
  const { t } = useTranslation();
  const { top } = useSafeAreaInsets();
  return (
    <ModalLayer open={open} label={t('security.media.viewImage')} onRequestClose={onClose} overlayColor="#000000">
      <View pointerEvents="box-none" style={{ flex: 1, alignItems: 'center', justifyContent: 'center' }}>
        {picture.state === 'failed' ? (
          <Text role="alert" tone="secondary" textAlign="center" padding={32}>
            {t('security.media.unavailable')}
          </Text>
        ) : (
          <ZoomableAlarmImage key={picture.uri} uri={picture.uri} onError={() => onError(picture.uri)} />
        )}
        {picture.state === 'resolving' && (
          <View style={{ position: 'absolute' }}>
            <CupertinoActivityIndicator size="large" color={colors.text} />
          </View>
        )}
      </View>
      <View style={{ position: 'absolute', top: top + 12, right: 16 }}>
        <CloseButton onPress={onClose} />
      </View>
    </ModalLayer>
  );
}

/**
 * The most a pinch can enlarge; the least is 1, the fitted size.
 */
const MAX_SCALE = 4;
/** As good as not zoomed. */
const NEARLY_ONE = 1.01;

/** Two fingers bring a picture closer, one moves it about. */
function ZoomableAlarmImage({ uri, onError }: { uri: string; onError: () => void }) {
  const window = useWindowDimensions();
  const [ratio, setRatio] = useState(1);
  // Fits the picture inside the window. In a window of 400 by 800 (ratio 0.5), a picture of ratio
  // 2 gets 400 by 200, and one of ratio 0.25 gets 200 by 800. Until the picture has loaded, the
  // ratio of 1 makes a square.
  const width = ratio >= window.width / window.height ? window.width : window.height * ratio;
  const height = width / ratio;
  const scale = useSharedValue(1);
  const place = useSharedValue({ x: 0, y: 0 });
  // Where the picture stood when the gesture began. Gesture events report totals since their
  // start, so each update is reckoned from here and not from the last update.
  const start = useSharedValue({ scale: 1, x: 0, y: 0 });
  const begin = () => {
    'worklet';
    start.value = { scale: scale.value, ...place.value };
  };
  const pinch = Gesture.Pinch()
    .onStart(begin)
    .onUpdate((event) => {
      // From 2, a pinch of 1.5 gives 3; a pinch of 3 would give 6 and is held at 4.
      scale.value = clamp(start.value.scale * event.scale, 1, MAX_SCALE);
    })
    .onEnd(() => {
      // Let go at 1.005, the picture glides back to full fit and centre; let go at 1.5, it stays
      // as it is.
      if (scale.value > NEARLY_ONE) return;
      scale.value = withTiming(1);
      place.value = withTiming({ x: 0, y: 0 });
    });
  const pan = Gesture.Pan()
    .onStart(begin)
    .onUpdate(({ translationX, translationY }) => {
      if (scale.value <= 1) return;
      // Half of what the enlarged picture gains on each axis: at 400 wide and scale 3 it grows by
      // 800, so it may move 400 either way. Its edges thus never come inside the frame it had
      // unzoomed.
      const [right, down] = [(width * (scale.value - 1)) / 2, (height * (scale.value - 1)) / 2];
      place.value = { x: clamp(start.value.x + translationX, -right, right), y: clamp(start.value.y + translationY, -down, down) };
    });
  // Moving stands before scaling, so the offset counts in screen points and isn't multiplied by
  // the scale. The limits in pan depend on this order.
  const moved = useAnimatedStyle(() => ({ transform: [{ translateX: place.value.x }, { translateY: place.value.y }, { scale: scale.value }] }));
  return (
    <GestureDetector gesture={Gesture.Simultaneous(pinch, pan)}>
      <Animated.View style={[{ width, height }, moved]}>
        <Image
          source={{ uri }}
          resizeMode="contain"
          onError={onError}
          onLoad={({ nativeEvent }) => {
            // Where the event carries no source or no size, both fall to 0 and the ratio stays as
            // it was, which also avoids dividing by zero.
            const { width: loadedWidth = 0, height: loadedHeight = 0 } = nativeEvent.source ?? {};
            if (loadedWidth > 0 && loadedHeight > 0) setRatio(loadedWidth / loadedHeight);
          }}
          style={{ width: '100%', height: '100%' }}
        />
      </Animated.View>
    </GestureDetector>
  );
}
