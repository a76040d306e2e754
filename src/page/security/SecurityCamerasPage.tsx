/*
 * Lists a site's cameras as cards and lets one of them play in place. usePreview owns the playing:
 * a press loads a preview, the card with the matching id receives it as its session, and a stop
 * hands it back so the page can refresh that camera's cover with the preview's token. Leaving the
 * page, changing site, sending the app away or the camera dropping out all lead to the same stop.
 * Covers and previews take turns, since the covers hook is told whether a preview is loading or
 * playing.
 */
import { useIsFocused } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { AppState, Image, StyleSheet, View } from 'react-native';
import { BlurredPicture } from '@/components/cameras/BlurredPicture';
import { CameraPlayer } from '@/components/cameras/CameraPlayer';
import { useCameraCovers } from '@/components/cameras/useCameraCovers';
import { Card } from '@/components/ui/Card';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Empty } from '@/components/ui/Empty';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useNavigateOnce } from '@/hooks/navigation';
import { useTextParams } from '@/hooks/useTextParams';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { firstText } from '@/lib/read';
import { toText } from '@/lib/text';
import { isCameraOfflineStatus } from '@/models/cameras/playerErrors';
import { protectionColors } from '@/models/security/alarmColors';
import { loadCameraPreview, type CameraPreview } from '@/queries/cameras';
import { useSiteCameras, type ListedCamera } from '@/queries/siteCameras';
import { useAuthStore } from '@/stores/auth';
import { useSelectedSiteId } from '@/stores/site';
import { showToast } from '@/stores/toast';
import { useCameraSdk } from './useCameraSdk';
import { SecurityStatusPill } from './SecurityStatusPill';
import { getCameraRoute, isCameraOnline } from './CameraTile';
import { unknownStatus } from './SecurityDeviceCard';
import { SecurityTopicPage } from './SecurityTopicPage';

/**
 * One shared array, so that the list keeps its identity between renders while there is no data; a
 * literal default would be new each time.
 */
const nobody: ListedCamera[] = [];

/** At most one camera plays, and only while the page is in view and the app in the foreground. */
function usePreview(siteId: string, onStopped: (preview: CameraPreview) => void) {
  const { t } = useTranslation();
  const isFocused = useIsFocused();
  // The camera whose preview is loading; an empty string means none.
  const [pendingId, setPendingId] = useState('');
  const [preview, setPreview] = useState<CameraPreview | null>(null);
  const load = useRef<AbortController>(null);

  // Ends loading and playing without reporting it. Aborting a load that has already finished does
  // no harm.
  function end() {
    load.current?.abort();
    setPendingId('');
    setPreview(null);
  }
  // The preview is still readable after end(), because the new state arrives with the next render
  // and this function holds the value of its own.
  function stop() {
    end();
    if (preview) onStopped(preview);
  }
  // The effect below outlives many renders. Through this ref it calls the stop of the latest one;
  // called directly, it would see the preview from the render that set it up, often null.
  const latest = useRef(stop);
  useEffect(() => {
    latest.current = stop;
  });
  // The cleanup does the stopping when focus or site changes and on unmounting. React runs all
  // cleanups of a commit before its new effects, so on a change of site the ref still holds the
  // former site's stop, which looks the camera up in the former list.
  useEffect(() => {
    const subscription = AppState.addEventListener('change', (state) => state !== 'active' && latest.current());
    return () => {
      subscription.remove();
      latest.current();
    };
  }, [isFocused, siteId]);

  async function toggle(deviceId: string) {
    if (preview?.deviceId === deviceId) {
      stop();
      return;
    }
    // Going straight from one camera to another uses end(), so the former preview isn't passed to
    // onStopped.
    end();
    // Each load checks its own controller after waiting, not the one in the ref. If B is started
    // while A loads, A finds itself aborted and neither shows its preview nor a toast.
    const own = new AbortController();
    load.current = own;
    setPendingId(deviceId);
    try {
      const loaded = await loadCameraPreview({ homeId: siteId, deviceId }, own.signal);
      if (!own.signal.aborted) setPreview(loaded);
    } catch {
      if (!own.signal.aborted) showToast(t('security.camera.previewUnavailable'), { type: 'error', duration: 2000 });
    } finally {
      // An aborted load leaves the pending id alone, since it may by now belong to a newer load.
      if (!own.signal.aborted) setPendingId('');
    }
  }
  return { preview, pendingId, toggle, stop };
}

/** All cameras of a site, each with its latest picture; one can be watched at a time. */
export function SecurityCamerasPage() {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const { homeId: asked } = useTextParams<'homeId'>();
  // A site named in the address goes before the selected one.
  const siteId = firstText(asked, useSelectedSiteId());
  const token = useAuthStore(({ user }) => user.token);
  const listed = useSiteCameras(siteId);
  const { data: cameras = nobody, isShutOut, isPresent } = listed;
  // The callback uses covers, which is declared further down. That works because it runs from
  // effects and presses, never while rendering.
  const { preview, pendingId, toggle, stop } = usePreview(siteId, ({ deviceId, token: accessToken }) => {
    // What was watched last becomes the camera's picture.
    const watched = cameras.find((camera) => toText(camera.deviceId) === deviceId);
    if (watched && !isShutOut) void covers.refresh(watched, accessToken);
  });
  const covers = useCameraCovers(siteId, cameras, useCameraSdk(siteId), !isShutOut && !preview && !pendingId, token);

  // Nobody watches a camera that has gone offline, or that the service no longer shows them.
  const isGone = preview !== null && (isShutOut || !cameras.some((camera) => toText(camera.deviceId) === preview.deviceId && isCameraOnline(camera)));
  // Bound to isGone alone, so it runs when that turns true and not with each refresh of the list.
  // Stopping clears the preview, which turns isGone false again.
  useEffect(() => {
    if (isGone) stop();
    // eslint-disable-next-line react-hooks/exhaustive-deps -- it stops once
  }, [isGone]);

  return (
    <SecurityTopicPage title={t('security.camera.listTitle')} siteId={siteId} of={listed}>
      {cameras.length === 0 ? (
        <Empty text={t('common.noData')} />
      ) : (
        <Text kind="label" tone="secondary">
          {t('security.camera.onlineCount', { total: cameras.length, online: isPresent ? cameras.filter(isCameraOnline).length : DEVICE_EMPTY_TEXT })}
        </Text>
      )}
      {cameras.map((camera, index) => {
        // A camera without an id gets an empty string here. The test for a non-empty pendingId
        // below keeps such a card from looking busy whenever nothing is loading.
        const deviceId = toText(camera.deviceId);
        return (
          <CameraCard
            key={deviceId || index}
            camera={camera}
            isKnown={isPresent}
            coverUri={isShutOut ? undefined : covers(camera)}
            session={preview?.deviceId === deviceId ? preview : null}
            pending={pendingId !== '' && pendingId === deviceId}
            disabled={pendingId !== ''}
            onPlay={() => void toggle(deviceId)}
            onDetails={() => {
              // Stops at once, before the camera's own page opens, instead of waiting for this
              // page to lose focus.
              stop();
              navigate(getCameraRoute(camera, siteId));
            }}
          />
        );
      })}
    </SecurityTopicPage>
  );
}

type CardProps = {
  camera: ListedCamera;
  /** Its state is the present one. */
  isKnown: boolean;
  coverUri?: string;
  /**
   * The preview if this camera is the one playing, otherwise null.
   */
  session: CameraPreview | null;
  pending: boolean;
  /**
   * True while any camera is loading, so no second preview can be started by a press in the
   * meantime.
   */
  disabled: boolean;
  onPlay: () => void;
  onDetails: () => void;
};

function CameraCard({ camera, isKnown, coverUri, session, pending, disabled, onPlay, onDetails }: CardProps) {
  const { t } = useTranslation();
  const isOnline = isCameraOnline(camera);
  // A status can be neither online nor offline. Such a camera can't be played, but its details
  // stay open to a press.
  const isOffline = isKnown && isCameraOfflineStatus(camera.status);
  const hasPage = toText(camera.deviceId) !== '';
  const name = toText(camera.deviceName) || DEVICE_EMPTY_TEXT;
  const about = t(isOffline ? 'security.camera.offline' : 'security.camera.details');
  // A list that isn't present gives the unknown pill, whatever the status says. Otherwise 1 is
  // online, a recognised offline status is offline, and the rest get the placeholder in the
  // unknown colour.
  const pill = !isKnown
    ? unknownStatus
    : isOnline
      ? { text: t('security.camera.online'), color: protectionColors.safe }
      : { text: isOffline ? t('security.pages.common.offline') : DEVICE_EMPTY_TEXT, color: protectionColors.unknown };
  // The button sits in the middle of a still picture and moves to the lower right corner during
  // play, to leave the view free. Its layer lets touches beside the button through.
  return (
    <Card style={{ padding: 0, overflow: 'hidden' }}>
      <View style={{ aspectRatio: 16 / 9, backgroundColor: '#000000' }}>
        {session ? (
          <CameraPlayer {...session} autoPlay muted style={StyleSheet.absoluteFill} />
        ) : (
          <>
            <BlurredPicture />
            {coverUri && <Image source={{ uri: coverUri }} style={StyleSheet.absoluteFill} />}
          </>
        )}
        <View style={{ position: 'absolute', top: 10, right: 10, borderRadius: 12, backgroundColor: 'rgba(20,24,30,0.8)' }}>
          <SecurityStatusPill {...pill} />
        </View>
        <View
          pointerEvents="box-none"
          style={[
            StyleSheet.absoluteFill,
            session ? { alignItems: 'flex-end', justifyContent: 'flex-end', padding: 8 } : { alignItems: 'center', justifyContent: 'center' },
          ]}
        >
          <Touchable
            label={[isOnline ? t(session ? 'security.camera.stop' : 'security.camera.play') : t('security.pages.common.offline'), name].join(', ')}
            busy={pending}
            disabled={disabled || !isOnline || !hasPage}
            onPress={onPlay}
            style={{ width: 48, height: 48, borderRadius: 24, alignItems: 'center', backgroundColor: 'rgba(0,0,0,0.5)' }}
          >
            {pending ? <CupertinoActivityIndicator color={colors.text} /> : <Icon name={session ? 'pause' : isOnline ? 'play' : 'wifi-off'} size={26} />}
          </Touchable>
        </View>
      </View>
      <Touchable disabled={!hasPage || isOffline} onPress={onDetails} style={{ flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12 }}>
        <View style={{ flex: 1 }}>
          <Text strong numberOfLines={2}>
            {name}
          </Text>
          <Text kind="caption" tone="secondary">
            {about}
          </Text>
        </View>
        {!isOffline && <Icon name="chevron-right" color={colors.quiet} />}
      </Touchable>
    </Card>
  );
}
