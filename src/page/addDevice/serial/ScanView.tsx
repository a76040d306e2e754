/*
 * Shows a square camera preview with a moving line, and below it the entries for the album, typing
 * and the torch. Camera permission decides what the square holds: the live camera once granted,
 * otherwise a placeholder that can be tapped to ask again. Permission is asked for once by itself
 * on arrival; a refusal opens a dialog that leads to the system settings. Decoded texts go to the
 * parent unfiltered, and the parent decides which one counts and when the camera pauses.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, { cancelAnimation, Easing, useAnimatedStyle, useSharedValue, withRepeat, withTiming } from 'react-native-reanimated';
import { ConfirmModal } from '@/components/ui/ConfirmModal';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { openSystemSettings } from '@/platform/links';
import { CodeCamera, useCameraAccess } from '@/platform/scanner';
import { showToast } from '@/stores/toast';
import { SerialCard } from './SerialCard';

type Props = {
  /** False while a dialog is open: the camera then reports nothing. */
  isLive: boolean;
  /**
   * Marks only the album entry as busy; typing and the camera stay usable meanwhile.
   */
  isReading: boolean;
  /** The serial number from before: it stays until another one takes its place. */
  known: { name: string; serial: string } | null;
  manualLabel: string;
  /**
   * Can be called repeatedly for the same code; the caller has to pick one.
   */
  onCode: (text: string) => void;
  onPickPicture: () => void;
  onType: () => void;
};

/** The camera's view, and the other ways to a serial number. */
export function ScanView({ isLive, isReading, known, manualLabel, onCode, onPickPicture, onType }: Props) {
  const { t } = useTranslation('smartHome');
  const { t: tCommon } = useTranslation();
  const { width } = useWindowDimensions();
  // Three quarters of the width, which counts up to 430 at most: a width of 390 gives 293, a width
  // of 800 gives 323.
  const side = Math.round(Math.min(width, 430) * 0.75);
  const { state, ask } = useCameraAccess();
  // Nothing here sets it back, so after a failure the placeholder stays until this view is mounted
  // anew.
  const [hasCameraFailed, setCameraFailed] = useState(false);
  // Until the camera reports that it is ready, the torch entry stays disabled.
  const [camera, setCamera] = useState({ hasTorch: false });
  const [isTorchOn, setTorchOn] = useState(false);
  const [needsSettings, setNeedsSettings] = useState(false);

  const hasAsked = useRef(false);
  // Follows the permission both ways: a refusal opens the dialog, and any other state closes it.
  // Once dismissed, it stays closed until the state changes or the placeholder is tapped.
  useEffect(() => setNeedsSettings(state === 'refused'), [state]);
  useEffect(() => {
    if (state !== 'askable' || hasAsked.current) return;
    // Set before asking, so a rerun of the effect, while the answer is pending or when the state
    // is still askable, doesn't prompt again.
    hasAsked.current = true;
    // An automatic request fails silently; only a tap on the placeholder reports a failure.
    ask().catch(() => undefined);
  }, [state, ask]);

  const fail = () => showToast(t('相机权限获取失败'), { type: 'error', duration: 2000 });
  const isShown = state === 'granted' && !hasCameraFailed;
  // Without a usable camera, asking can't help, so the placeholder is disabled and names the
  // missing camera instead of the permission.
  const isAbsent = state === 'absent' || hasCameraFailed;
  // After a refusal a tap opens the settings dialog instead of asking. Otherwise it asks, and
  // shows the message if the request rejects or the state is still askable afterwards.
  const askAgain = () => (state === 'refused' ? setNeedsSettings(true) : void ask().then((answer) => answer === 'askable' && fail(), fail));
  return (
    <View style={{ alignItems: 'center', gap: 16 }}>
      <View
        style={{ width: side, height: side, borderRadius: 16, overflow: 'hidden', borderWidth: 2, borderColor: colors.accent, backgroundColor: colors.page }}
      >
        {isShown ? (
          <>
            <CodeCamera
              style={StyleSheet.absoluteFill}
              isActive={isLive}
              isTorchOn={isTorchOn}
              onlyQr
              onCode={onCode}
              onReady={setCamera}
              onFailure={() => setCameraFailed(true)}
            />
            {isLive && <ScanLine height={side} />}
          </>
        ) : (
          <Touchable
            label={isAbsent ? tCommon('scan.noCamera') : t('需要相机权限')}
            disabled={isAbsent || state === 'unknown'}
            onPress={askAgain}
            style={{ flex: 1, alignItems: 'center', gap: 12 }}
          >
            <Icon name="camera-off-outline" size={48} color={colors.quiet} />
            <Text kind="label" tone="secondary" textAlign="center">
              {isAbsent ? tCommon('scan.noCamera') : t('需要相机权限')}
            </Text>
          </Touchable>
        )}
      </View>
      <Text tone="secondary" textAlign="center">
        {t('将设备SN码放入框内即可扫描')}
      </Text>
      {known && <SerialCard {...known} />}
      <View style={{ flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'center', gap: 16 }}>
        <BottomEntry icon="image-outline" label={t('相册')} loading={isReading} onPress={onPickPicture} />
        <BottomEntry icon="pencil-outline" label={manualLabel} onPress={onType} />
        <BottomEntry
          icon="flashlight"
          label={t('轻点照亮')}
          active={isTorchOn}
          disabled={!isShown || !camera.hasTorch}
          onPress={() => setTorchOn(!isTorchOn)}
        />
      </View>
      <ConfirmModal
        dataTarget={needsSettings || null}
        setDataTarget={() => setNeedsSettings(false)}
        title={t('需要相机权限')}
        description={t('请前往系统设置开启相机权限后再使用扫码功能')}
        descriptionTextAlign="center"
        confirmText={t('前往设置')}
        handleConfirm={() => {
          setNeedsSettings(false);
          openSystemSettings().catch(fail);
        }}
      />
    </View>
  );
}

/**
 * Mounted only while the camera is live, so the line vanishes during a pause and starts from the
 * top afterwards.
 */
function ScanLine({ height }: { height: number }) {
  const progress = useSharedValue(0);
  useEffect(() => {
    // The count of -1 repeats without end, and each two-second run starts at the top again instead
    // of moving back up.
    progress.value = withRepeat(withTiming(1, { duration: 2000, easing: Easing.inOut(Easing.ease) }), -1);
    // An endless animation doesn't finish by itself, so it is stopped on unmount.
    return () => cancelAnimation(progress);
  }, [progress]);
  // Progress runs from 0 to 1 and is scaled by the height: at 0.5 in a square of 293 the line
  // stands at 146.5.
  const moved = useAnimatedStyle(() => ({ transform: [{ translateY: progress.value * height }] }));
  return <Animated.View style={[{ position: 'absolute', top: 0, left: 0, right: 0, height: 2, backgroundColor: colors.accent }, moved]} />;
}

type BottomEntryProps = { icon: IconName; label: string; onPress: () => void; active?: boolean; loading?: boolean; disabled?: boolean };

/**
 * Only the torch passes active, so the other entries carry no pressed state for screen readers.
 * While loading, the spinner takes the icon's place.
 */
function BottomEntry({ icon, label, onPress, active, loading = false, disabled }: BottomEntryProps) {
  return (
    <Touchable label={label} aria-pressed={active} busy={loading} disabled={disabled} onPress={onPress} style={{ width: 96, alignItems: 'center', gap: 6 }}>
      <View
        style={{
          width: 60,
          height: 60,
          borderRadius: 16,
          alignItems: 'center',
          justifyContent: 'center',
          backgroundColor: active ? colors.accent : colors.card,
        }}
      >
        {loading ? <CupertinoActivityIndicator /> : <Icon name={icon} size={26} />}
      </View>
      <Text kind="caption" textAlign="center" color={active ? colors.accent : '$secondaryLabel'}>
        {label}
      </Text>
    </Touchable>
  );
}
