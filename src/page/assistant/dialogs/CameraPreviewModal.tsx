/*
 * Plays one live camera in a modal layer with mute, retry, fullscreen and close. A load fetches
 * the preview, its data feed the player, and the player's events move the status on. Closing stops
 * the player, waits for the screen to be restored, and only then calls onClose. State is for
 * drawing; the refs hold what callbacks must know at once, such as whether closing has begun and
 * which preview still counts.
 */
import { useEffect, useImperativeHandle, useLayoutEffect, useRef, useState, type Ref } from 'react';
import { AppState, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CameraPlayer, supportsNativeCameraPreviewLayout, type CameraPlayerHandle } from '@/components/cameras/CameraPlayer';
import { Button } from '@/components/ui/Button';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Icon, type IconName } from '@/components/ui/Icon';
import { ModalLayer } from '@/components/ui/ModalLayer';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { getPageTexts } from '@/i18n/pageTexts';
import { colors } from '@/lib/colors';
import { getPlayerMessageType, isCameraOfflinePlayerError } from '@/models/cameras/playerErrors';
import { CameraLiveError, loadCameraPreview, type CameraPreview, type CameraPreviewTarget } from '@/queries/cameras';
import { useSiteCameras } from '@/queries/siteCameras';
import { usePreviewFullscreen } from './usePreviewFullscreen';

export type CameraPreviewHandle = {
  /** Fails with "CAMERA_CLOSE_FAILED" when the screen can't be turned back; then the preview stays. */
  close: () => Promise<void>;
};

type Props = {
  ref?: Ref<CameraPreviewHandle>;
  target: CameraPreviewTarget;
  english?: boolean;
  /** Once, when the preview has come onto the screen. */
  onOpened: () => void;
  /** Once, when it is gone and the screen stands as before. */
  onClose: () => void;
};

/**
 * 'closing' lasts until the screen is restored, and 'closed' hides the layer. A close that fails
 * ends in 'failed', since the player has been stopped by then.
 */
type Status = 'loading' | 'playing' | 'offline' | 'failed' | 'closing' | 'closed';

/** One camera, live, in a window over the whole screen. */
export function CameraPreviewModal({ ref, target, english = false, onOpened, onClose }: Props) {
  const t = getPageTexts(english);
  const insets = useSafeAreaInsets();
  const [status, setStatus] = useState<Status>('loading');
  const [preview, setPreview] = useState<CameraPreview | null>(null);
  const [deviceName, setDeviceName] = useState('');
  const [retries, setRetries] = useState(0);
  const [isMuted, setMuted] = useState(true);
  const player = useRef<CameraPlayerHandle>(null);
  // The drawn twin of life.current.isClosing. Neither is reset after a failed close, so the window
  // then offers no retry of the camera, only another attempt to close.
  const [isClosing, setClosing] = useState(false);
  const life = useRef({ isMounted: true, isClosing: false, isOpened: false });
  // The running load, kept so that stopPlayer can abort it from outside the effect.
  const load = useRef<AbortController>(null);
  // The preview whose player events count; null while loading and after a stop.
  const current = useRef<CameraPreview>(null);
  // The close under way, shared by whoever asks meanwhile.
  const closing = useRef<Promise<void>>(null);
  const screen = usePreviewFullscreen(() => !life.current.isClosing);

  // The current preview is cleared first, so that events the player sends because of its own stop
  // are ignored and not taken for a failure.
  function stopPlayer() {
    current.current = null;
    load.current?.abort();
    player.current?.stop();
  }

  const { homeId, deviceId } = target;
  // Runs for a new camera and for each retry. The cleanup aborts the previous load, and each
  // answer checks its own signal, so a late one can't overwrite the camera chosen after it. Once
  // closing has begun, nothing is loaded any more.
  useEffect(() => {
    if (life.current.isClosing) return undefined;
    const abort = new AbortController();
    load.current = abort;
    current.current = null;
    setPreview(null);
    setStatus('loading');
    loadCameraPreview({ homeId, deviceId }, abort.signal).then(
      (loaded) => {
        if (abort.signal.aborted) return;
        current.current = loaded;
        setDeviceName(loaded.deviceName);
        setPreview(loaded);
      },
      (error: unknown) => {
        if (abort.signal.aborted) return;
        // Unexpected errors are treated as 'unavailable' and so end in 'failed'; only the code
        // 'offline' leads to the offline text.
        const { code, deviceName: name } = error instanceof CameraLiveError ? error : new CameraLiveError('unavailable');
        setDeviceName(name);
        setStatus(code === 'offline' ? 'offline' : 'failed');
      },
    );
    return () => abort.abort();
  }, [homeId, deviceId, retries]);

  // The order matters: the flag in the ref is set before the player stops, so neither its last
  // events nor a new load can change the status while the screen is being restored.
  async function end() {
    life.current.isClosing = true;
    setClosing(true);
    stopPlayer();
    setPreview(null);
    setStatus('closing');
    try {
      await screen.end();
    } catch {
      // Forgetting the failed attempt lets the next close start afresh instead of getting the same
      // rejection again.
      closing.current = null;
      if (life.current.isMounted) {
        setStatus('failed');
        screen.showFailure();
      }
      // Reaches those who close through the handle; tryClose swallows it, as the user already sees
      // the failure.
      throw new Error('CAMERA_CLOSE_FAILED');
    }
    // After unmounting, the promise still resolves, but onClose isn't called.
    if (!life.current.isMounted) return;
    setStatus('closed');
    onClose();
  }
  // A press on the close button and a move to the background at the same time share one run of
  // end().
  const close = () => (closing.current ??= end());
  const tryClose = () => void close().catch(() => {});
  // The fullscreen logic gets the first chance to use the back key; the preview closes only when
  // it had nothing to do. If closing has already begun, back joins that attempt, or starts a new
  // one after a failure.
  const back = () => {
    if (life.current.isClosing || screen.back() === 'nothing') tryClose();
  };

  // Ends the playing but not the window: closing isn't marked, so a retry can load again.
  const fail = (isOffline: boolean) => {
    stopPlayer();
    setPreview(null);
    setStatus(isOffline ? 'offline' : 'failed');
  };

  // These functions are new in each drawing. Handlers that are registered only once call them
  // through this ref, and would otherwise keep the state and props of the first drawing.
  const latest = useRef({ close, tryClose, stopPlayer, fail });
  useLayoutEffect(() => {
    latest.current = { close, tryClose, stopPlayer, fail };
  });
  useImperativeHandle(ref, () => ({ close: () => latest.current.close() }), []);
  // The player still hears its stop here: an ordinary effect would come after it is gone.
  useLayoutEffect(() => {
    const own = life.current;
    own.isMounted = true;
    // The preview doesn't play on in the background; it closes, and a failure to do so is left for
    // the user's next attempt.
    const subscription = AppState.addEventListener('change', (state) => state === 'background' && latest.current.tryClose());
    return () => {
      subscription.remove();
      // From here on end() neither sets state nor calls onClose, and the second flag bars further
      // loads and player events.
      own.isMounted = false;
      own.isClosing = true;
      latest.current.stopPlayer();
    };
  }, []);

  // Whoever is removed from the home meanwhile sees nothing of it any more.
  const { isShutOut } = useSiteCameras(homeId);
  // The window stays open and shows the general failure, not the offline one.
  useEffect(() => {
    if (isShutOut && !life.current.isClosing) latest.current.fail(false);
  }, [isShutOut]);

  /** Events of a player count for the preview that it was given. */
  const whileShown =
    <Given extends unknown[]>(handle: (...given: Given) => void) =>
    (...given: Given) => {
      if (preview && current.current === preview && !life.current.isClosing) handle(...given);
    };

  const { isFullscreen, size } = screen;
  // The 32 is the side padding of twice 16. The height never counts as less than 90, so a very low
  // window still gets a picture.
  const room = { width: size.width - insets.left - insets.right - 32, height: Math.max(90, size.height - insets.top - insets.bottom - 176) };
  // The largest 16:9 frame that fits. In a window of 390 by 844 without insets the room is 358 by
  // 668; that height would allow 1187, so the width is 358. Turned to 844 by 390, the room is 812
  // by 214, and the height limits the width to about 380.
  const width = Math.max(0, Math.min(room.width, (room.height * 16) / 9));
  const hasEnded = status === 'offline' || status === 'failed';
  const controls = isFullscreen ? styles.round : undefined;

  return (
    <ModalLayer
      open={status !== 'closed'}
      label={deviceName || t('hostDialogs.preview.unnamed')}
      dismissOnOverlayPress={false}
      onRequestClose={back}
      onShown={() => {
        // The layer may report itself shown again, but onOpened is called once, and not at all if
        // closing came first.
        if (life.current.isClosing || life.current.isOpened) return;
        life.current.isOpened = true;
        onOpened();
      }}
    >
      <View
        aria-modal
        onLayout={({ nativeEvent }) => screen.onLayout(nativeEvent.layout)}
        style={[
          styles.root,
          !isFullscreen && {
            paddingTop: insets.top + 8,
            paddingBottom: insets.bottom + 8,
            paddingLeft: insets.left + 16,
            paddingRight: insets.right + 16,
            backgroundColor: colors.sheet,
          },
        ]}
      >
        {!isFullscreen && (
          <View style={styles.header}>
            <Text role="heading" aria-level={1} kind="title" numberOfLines={1} flex={1}>
              {deviceName || t('hostDialogs.preview.unnamed')}
            </Text>
            <Touchable label={t('hostDialogs.preview.close')} onPress={tryClose} style={{ alignItems: 'center' }}>
              <Icon name="close" />
            </Touchable>
          </View>
        )}
        <View style={styles.middle}>
          <View style={[styles.frame, isFullscreen ? StyleSheet.absoluteFill : { width, aspectRatio: 16 / 9, borderRadius: 12 }]}>
            {preview && (
              <CameraPlayer
                ref={player}
                token={preview.token}
                deviceSerial={preview.deviceSerial}
                validateCode={preview.validateCode}
                cameraNo={preview.cameraNo}
                mode="live"
                muted={isMuted}
                // The frame has its size; a player that kept its own would leave bars.
                fullscreen={isFullscreen || !supportsNativeCameraPreviewLayout()}
                onFirstFrame={whileShown(() => setStatus('playing'))}
                onLoadingChange={whileShown((isLoading) => isLoading && setStatus('loading'))}
                onError={whileShown((error) => fail(isCameraOfflinePlayerError(error)))}
                onMessage={whileShown((message) => {
                  // A live picture has no regular end, so a stop that wasn't asked for here counts
                  // as a failure.
                  if (['stop', 'ended'].includes(getPlayerMessageType(message, 'android'))) fail(false);
                })}
              />
            )}
            {(status === 'loading' || status === 'closing') && (
              <View role="status" style={styles.cover}>
                <CupertinoActivityIndicator size="large" color={colors.text} />
                <Text kind="label">{t(`hostDialogs.preview.${status}`)}</Text>
              </View>
            )}
            {hasEnded && (
              <View role="alert" style={styles.cover}>
                <Icon name="video-off-outline" size={40} color={colors.quiet} />
                <Text strong textAlign="center">
                  {t(`hostDialogs.preview.${status}`)}
                </Text>
                <Text kind="label" tone="secondary" textAlign="center">
                  {t(`hostDialogs.preview.${status}Hint`)}
                </Text>
              </View>
            )}
          </View>
        </View>
        <View style={isFullscreen ? [styles.floating, { bottom: insets.bottom + 12, left: insets.left + 12, right: insets.right + 12 }] : undefined}>
          <View style={styles.controls}>
            {hasEnded && !isClosing ? (
              <Button
                kind="secondary"
                icon="refresh"
                label={t('hostDialogs.preview.retry')}
                onPress={() => setRetries(retries + 1)}
                style={{ minHeight: 44 }}
              />
            ) : (
              <Control
                icon={isMuted ? 'volume-off' : 'volume-high'}
                label={t(isMuted ? 'hostDialogs.preview.unmute' : 'hostDialogs.preview.mute')}
                disabled={!preview || isClosing}
                style={controls}
                onPress={() => setMuted(!isMuted)}
              />
            )}
            <Control
              icon={isFullscreen ? 'fullscreen-exit' : 'fullscreen'}
              label={t(isFullscreen ? 'hostDialogs.preview.exitFullscreen' : 'hostDialogs.preview.fullscreen')}
              disabled={isClosing || screen.isBusy || screen.isRotating}
              style={controls}
              onPress={screen.toggle}
            />
          </View>
          {screen.hasFailed && (
            <View aria-live="polite" style={isFullscreen ? styles.plate : undefined}>
              <Text kind="label" textAlign="center">
                {t('hostDialogs.preview.rotation')}
              </Text>
            </View>
          )}
        </View>
        {isFullscreen && (
          <View style={{ position: 'absolute', top: insets.top + 12, left: insets.left + 12 }}>
            <Control icon="chevron-left" label={t('hostDialogs.preview.exitFullscreen')} style={styles.round} onPress={back} />
          </View>
        )}
      </View>
    </ModalLayer>
  );
}

type ControlProps = { icon: IconName; label: string; onPress: () => void; disabled?: boolean; style?: object };

/**
 * The given style comes last and can override the centring.
 */
function Control({ icon, style, ...button }: ControlProps) {
  return (
    <Touchable {...button} style={[{ alignItems: 'center' }, style]}>
      <Icon name={icon} />
    </Touchable>
  );
}

/**
 * In 'floating' the reversed column puts the rotation notice above the controls, although it
 * follows them in the markup.
 */
const styles = StyleSheet.create({
  root: { flex: 1, backgroundColor: '#000' },
  header: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 12 },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  frame: { overflow: 'hidden', backgroundColor: '#000' },
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    padding: 16,
    backgroundColor: 'rgba(12,16,22,0.88)',
  },
  controls: { minHeight: 56, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  floating: { position: 'absolute', flexDirection: 'column-reverse', gap: 8 },
  round: { width: 44, height: 44, borderRadius: 22, backgroundColor: 'rgba(0,0,0,0.5)' },
  plate: { alignSelf: 'center', paddingVertical: 8, paddingHorizontal: 14, borderRadius: 12, backgroundColor: 'rgba(0,0,0,0.72)' },
});
