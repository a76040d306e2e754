/*
 * Puts the native player view into React, with a frame, a placeholder and an error layer. Every
 * new combination of source props gets a request id that also keys the inner component, so a
 * change of source remounts view and state together. Commands from the ref go through the state of
 * playerState or straight to the view; events from the view go through that state, which hands
 * request id and failure back for rendering. Playing by itself waits until the token has been
 * passed on.
 */
import { useEffect, useImperativeHandle, useLayoutEffect, useMemo, useRef, useState, type Ref } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { loadCameraErrorTexts } from '@/i18n';
import { colors } from '@/lib/colors';
import type { Loose } from '@/lib/read';
import { formatPlayerError } from '@/models/cameras/playerErrors';
import { findPlayerView, type PlayerView, type PlayerViewHandle, type RecordSource } from '@/platform/camera';
import { getEZOpenSDKModule } from '@/services/cameraSdk';
import { Empty } from '../ui/Empty';
import { Icon } from '../ui/Icon';
import { Text } from '../ui/Text';
import { createPlayerState, nextRequestId } from './playerState';

/**
 * Filled in only while the source is complete and the native view exists; while the placeholder is
 * shown, the ref holds no handle.
 */
export type CameraPlayerHandle = {
  start: () => void;
  stop: () => void;
  startPlayback: () => void;
  /** From the clip's start, also while it plays. */
  restartPlayback: () => void;
  stopPlayback: () => void;
  pausePlayback: () => void;
  resumePlayback: () => void;
  seekPlayback: (time: number) => void;
  /** The time that stands in the picture; 0 while it isn't known. */
  getOSDTime: () => Promise<number>;
  openSound: () => void;
  closeSound: () => void;
};

export type CameraPlayerProps = {
  ref?: Ref<CameraPlayerHandle>;
  /** The camera maker's access token. */
  token?: string;
  deviceSerial?: string;
  /** The channel, from 1. */
  cameraNo?: number;
  /** In plain text. */
  validateCode?: string;
  /** Plays by itself as soon as everything is there. */
  autoPlay?: boolean;
  mode?: 'live' | 'playback';
  playbackSource?: RecordSource;
  playbackStartTime?: number;
  playbackEndTime?: number;
  muted?: boolean;
  fullscreen?: boolean;
  style?: StyleProp<ViewStyle>;
  onLoadingChange?: (isLoading: boolean) => void;
  onFirstFrame?: () => void;
  onError?: (error: Loose) => void;
  onMessage?: (message: Loose) => void;
  onVideoSize?: (size: { width: number; height: number }) => void;
};

/** The maker's view has no layout of its own for a preview: callers lay out their frame. */
export const supportsNativeCameraPreviewLayout = () => false;

/** Without the maker's view, or with a part of the source missing, the player says that there is no video. */
export const canShowCamera = ({ deviceSerial, validateCode, cameraNo }: Pick<CameraPlayerProps, 'deviceSerial' | 'validateCode' | 'cameraNo'>) =>
  Boolean(deviceSerial && validateCode && cameraNo && findPlayerView());

/** Shows one camera live, or one of its recordings. */
export function CameraPlayer({ fullscreen = false, style, token = '', ...props }: CameraPlayerProps) {
  const { deviceSerial, cameraNo, validateCode, mode, playbackSource, playbackStartTime, playbackEndTime } = props;
  // Passed as an initialiser, so the lookup belongs to the first render and the component type
  // stays the same afterwards. A changing type would remount the view in the middle of a stream.
  const [PlayerView] = useState(findPlayerView);
  // Another source gets a view of its own: nothing of the old stream may reach it.
  const source = useMemo(nextRequestId, [token, deviceSerial, cameraNo, validateCode, mode, playbackSource, playbackStartTime, playbackEndTime]);
  // Channels count from 1, so a cameraNo of 0 counts as missing and leads to the placeholder.
  return (
    <View style={[{ width: '100%', overflow: 'hidden', backgroundColor: '#000' }, fullscreen ? { flex: 1 } : { aspectRatio: 16 / 9 }, style]}>
      {PlayerView && deviceSerial && validateCode && cameraNo ? (
        <Source
          key={source}
          {...props}
          PlayerView={PlayerView}
          firstId={source}
          token={token.trim()}
          deviceSerial={deviceSerial}
          cameraNo={cameraNo}
          validateCode={validateCode}
        />
      ) : (
        <NoVideo />
      )}
    </View>
  );
}

export function NoVideo() {
  const { t } = useTranslation();
  return (
    <View style={{ flex: 1, justifyContent: 'center', overflow: 'hidden' }}>
      <Empty text={t('common.noVideo')} icon={<Icon name="video-off-outline" size={80} color={colors.quiet} />} />
    </View>
  );
}

/**
 * The frame has already ruled out missing parts before this is mounted, so what names the camera
 * is required here.
 */
type SourceProps = Omit<CameraPlayerProps, 'fullscreen' | 'style'> & {
  PlayerView: PlayerView;
  firstId: number;
  token: string;
  deviceSerial: string;
  cameraNo: number;
  validateCode: string;
};

function Source({ ref, PlayerView, firstId, token, autoPlay = true, muted = true, mode = 'live', playbackSource = 'cloud', ...props }: SourceProps) {
  const view = useRef<PlayerViewHandle>(null);
  const [shown, setShown] = useState<{ requestId: number; failure: Loose | null }>({ requestId: firstId, failure: null });
  const [isTokenKnown, setTokenKnown] = useState(false);
  // The player state is created once but must call the newest callbacks. It reads them from this
  // ref, which is refreshed after each commit rather than while rendering.
  const latest = useRef(props);
  useLayoutEffect(() => {
    latest.current = props;
  });
  // One state per mounted source. Its events are looked up anew at each call, and setShown turns a
  // changed request or failure into a render. A command sent while no view is attached is dropped.
  const [player] = useState(() =>
    createPlayerState(firstId, () => ({ ...latest.current, send: (command, ...given) => view.current?.run(command, ...given), onChange: setShown })),
  );

  // Starting and stopping come from the player state, because they change it. Pause, resume, seek
  // and sound go straight to the view, so a paused recording still counts as playing.
  useImperativeHandle(
    ref,
    () => ({
      ...player,
      pausePlayback: () => view.current?.run('pausePlayback'),
      resumePlayback: () => view.current?.run('resumePlayback'),
      seekPlayback: (time) => view.current?.run('seekPlayback', time),
      openSound: () => view.current?.run('openSound'),
      closeSound: () => view.current?.run('closeSound'),
      // A rejected call and a missing view both end as 0. A time that arrives as text is turned
      // into a number.
      getOSDTime: async () => {
        const time = await view.current?.getOSDTime().catch(() => 0);
        return typeof time === 'number' ? time : Number(time || 0);
      },
    }),
    [player],
  );

  // A view that is gone can't be stopped any more, and what it still says matters to nobody.
  useLayoutEffect(
    () => () => {
      // The cleanup of a layout effect still finds the view attached, whereas that of a plain
      // effect would run after the ref was cleared. The command bypasses the player state, so
      // leaving reports no change of loading.
      view.current?.run(mode === 'live' ? 'stop' : 'stopPlayback');
      latest.current = { ...latest.current, onError: undefined, onMessage: undefined };
    },
    [mode],
  );

  // The maker's module must know the token before a stream opens.
  useEffect(() => {
    // With an empty token the flag stays false and nothing plays by itself, though a start through
    // the ref still sends its command.
    if (!token) return;
    const sdk = getEZOpenSDKModule();
    if (sdk?.setAccessToken) {
      sdk.setAccessToken(token);
      console.log('[Player] setAccessToken synced', token.length);
    }
    // Set even when the module or its setter is absent, so that this alone doesn't hold the stream
    // back.
    setTokenKnown(true);
  }, [token]);

  const isPlayingByItself = autoPlay && isTokenKnown;
  const { requestId } = shown;
  // Sends no command: the view learns of playing by itself from its autoPlay prop, and here only
  // the state moves to loading. A new request id runs this again, and while a picture already
  // plays beginLoading returns at once.
  useEffect(() => {
    if (isPlayingByItself) player.beginLoading();
  }, [isPlayingByItself, requestId, player]);

  /** A fault in what follows an event must not break the view. */
  const guard =
    <Given,>(handle: (given: Given) => void) =>
    (given: Given) => {
      try {
        handle(given);
      } catch (error) {
        console.error('[Player]', error);
      }
    };

  return (
    <>
      <PlayerView
        ref={view}
        deviceSerial={props.deviceSerial}
        cameraNo={props.cameraNo}
        validateCode={props.validateCode}
        playRequestId={requestId}
        autoPlay={isPlayingByItself}
        muted={muted}
        mode={mode}
        playbackSource={playbackSource}
        playbackStartTime={props.playbackStartTime}
        playbackEndTime={props.playbackEndTime}
        onError={guard(player.takeError)}
        onMessage={guard(player.takeMessage)}
        onVideoSize={guard((size) => {
          // Sizes may arrive as text, so "1920" and "1080" are passed on as 1920 and 1080. Zero,
          // negative and unreadable sides fail the comparison and are dropped, so a caller may
          // divide by either side.
          const [width, height] = [Number(size.width), Number(size.height)];
          if (width > 0 && height > 0) props.onVideoSize?.({ width, height });
        })}
      />
      {shown.failure && <Failure failure={shown.failure} />}
    </>
  );
}

function Failure({ failure }: { failure: Loose }) {
  // Another language, other words.
  useTranslation();
  const [isReady, setReady] = useState(false);
  // The error texts are loaded when a failure first appears. Until they are there, or if loading
  // them fails, the icon stands alone.
  useEffect(() => {
    loadCameraErrorTexts().then(
      () => setReady(true),
      () => {},
    );
  }, []);
  const { description } = formatPlayerError(failure);
  return (
    <View role="alert" pointerEvents="none" style={styles.failure}>
      <Icon name="alert" size={36} color={colors.bad} />
      {isReady && description !== '' && (
        <View style={styles.words}>
          <Text kind="label" strong color={colors.remove} textAlign="center">
            {description}
          </Text>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  failure: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 16, backgroundColor: 'rgba(0,0,0,0.82)' },
  words: { maxWidth: '90%', paddingVertical: 8, paddingHorizontal: 14, borderRadius: 18, backgroundColor: 'rgba(255,69,58,0.16)' },
});
