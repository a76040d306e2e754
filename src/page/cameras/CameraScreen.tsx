import { useLocalSearchParams } from 'expo-router';
import { useCallback, useEffect, useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { canShowCamera, NoVideo } from '@/components/cameras/CameraPlayer';
import { useCameraCovers } from '@/components/cameras/useCameraCovers';
import { AppHeader } from '@/components/ui/AppHeader';
import { Button } from '@/components/ui/Button';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Icon, type IconName } from '@/components/ui/Icon';
import { PageBackground } from '@/components/ui/PageBackground';
import { TabRow } from '@/components/ui/TabRow';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useBackOnce } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { firstText } from '@/lib/read';
import { firstParam } from '@/lib/routeParams';
import { formatDuration } from '@/models/cameras/clips';
import { getCameraCoverFileUri } from '@/models/cameras/covers';
import { resolveSmartHomeDeviceVisual } from '@/models/smartHome/deviceVisual';
import { getFailureText } from '@/services/answers';
import { getEZOpenSDKModule } from '@/services/cameraSdk';
import { useAuthStore } from '@/stores/auth';
import { useSelectedSiteId } from '@/stores/site';
import { CameraLoadingCover } from './CameraLoadingCover';
import { shouldBlockCameraPlayer, shouldShowCameraLoadingOverlay } from './loading';
import { createSectorPath, type PtzDirection } from './pad';
import { createCameraLog } from './cameraLog';
import { CameraDetailPlayer } from './CameraDetailPlayer';
import { CameraOfflineModal } from './CameraOfflineModal';
import { CameraPlayerFrame } from './CameraPlayerFrame';
import { CameraTitle } from './CameraTitle';
import { DownloadSheet } from './DownloadSheet';
import { LiveTabContent } from './LiveTabContent';
import { PlayerControls } from './PlayerControls';
import { RecordTabContent } from './RecordTabContent';
import { UnlockDialog } from './UnlockDialog';
import { useCameraCoverOnExit } from './useCameraCoverOnExit';
import { hasCameraModule, useCameraHome, type CameraHome } from './useCameraHome';
import { useCameraPlayer, type CameraPlayerControl } from './useCameraPlayer';
import { useClipDownload } from './useClipDownload';
import { useRecordings } from './useRecordings';

const commands = { up: 'Up', right: 'Right', down: 'Down', left: 'Left' } as const;
const tabIcons: Record<'live' | 'record', IconName> = { live: 'video-outline', record: 'film' };

/** What the page was opened for. */
function useCameraParams() {
  const params = useLocalSearchParams<Record<string, string>>();
  const selected = useSelectedSiteId();
  const read = (name: string) => firstText(firstParam(params[name]));
  return {
    deviceId: read('deviceId'),
    deviceSerial: read('deviceSerial'),
    deviceModel: read('deviceModel'),
    fileId: read('fileId'),
    name: read('deviceName') || read('deviceTypeName'),
    siteId: read('homeId') || selected,
  };
}

/** The cameras of a site, one at a time: live, or what it has recorded. */
export function CameraScreen() {
  const { t } = useTranslation();
  const insets = useSafeAreaInsets();
  const window = useWindowDimensions();
  const goBack = useBackOnce();
  const initial = useCameraParams();
  const { siteId } = initial;
  const home = useCameraHome(siteId, initial);
  const control = useCameraPlayer(home);
  const [activeTab, setActiveTab] = useState<'live' | 'record'>('live');
  const [isPtzEnabled, setPtzEnabled] = useState(true);
  const [ptzActive, setPtzActive] = useState<PtzDirection | null>(null);
  const [isUnlocking, setUnlocking] = useState(false);
  const [isSaving, setSaving] = useState(false);
  const download = useClipDownload();
  const [log] = useState(createCameraLog);

  const { selectedCamera, selectedId, target, access, list } = home;
  const { playback, isFullscreen } = control;
  const { clip } = playback;
  const recordings = useRecordings(target, activeTab === 'record' && !isFullscreen && access.state === 'ready' && !control.isWaiting);
  const listState = control.isUnconfirmed ? 'failed' : list.state;
  const states = hasCameraModule() ? [listState, access.state] : [listState];
  const isInitial = !selectedId || selectedId === initial.deviceId;
  const title = firstText(selectedCamera?.deviceName, isInitial && initial.name, initial.deviceSerial, initial.deviceId);
  const canControl = list.state === 'ready' && access.state !== 'failed' && canShowCamera(target) && !control.isLocked;
  const cover = useCover(home, initial, isInitial, activeTab === 'live' && !clip, control.isWaiting);

  const isSignedIn = useAuthStore((state) => Boolean(state.user.token));
  useEffect(() => {
    log('mounted', { deviceId: initial.deviceId, deviceSerial: initial.deviceSerial, homeId: siteId, isSignedIn });
    return () => log('unmounted');
    // eslint-disable-next-line react-hooks/exhaustive-deps -- once, with what the page was opened for
  }, [log]);
  useEffect(() => log('needsUnlock computed', { selectedId, locked: control.isLocked }), [log, selectedId, control.isLocked]);

  const handlePtz = (direction: PtzDirection, action: 'start' | 'stop') => {
    const module = getEZOpenSDKModule();
    const { PTZCommand, PTZAction, controlPTZ } = module ?? {};
    if (!PTZCommand || !PTZAction || !controlPTZ) {
      console.warn('PTZ: EZOpenSDKModule not ready', Boolean(module), Boolean(PTZCommand), Boolean(PTZAction));
      return;
    }
    if (!target.deviceSerial) return;
    controlPTZ(target.deviceSerial, target.cameraNo, PTZCommand[commands[direction]], PTZAction[action === 'start' ? 'Start' : 'Stop'], 1).catch(
      (error: unknown) => console.warn('PTZ: controlPTZ failed', error),
    );
  };
  const openTab = (tab: 'live' | 'record') => {
    setActiveTab(tab);
    playback.choose(null);
  };
  const unlocked = (id: string, code: string) => {
    home.learnCode(id, code);
    control.unlock(id);
  };

  return (
    <PageBackground>
      {!isFullscreen && (
        <AppHeader
          onBackPress={goBack}
          titleSlot={
            <CameraTitle
              title={title}
              siteId={siteId}
              camera={selectedCamera ? { deviceId: selectedId, deviceSerial: target.deviceSerial } : null}
              accessToken={access.token}
            />
          }
        />
      )}
      <CameraPlayerFrame fullscreen={isFullscreen}>
        <Picture
          onFirstFrame={() => log('first video frame rendered', { selectedId, deviceSerial: target.deviceSerial, cameraNo: target.cameraNo })}
          home={home}
          control={control}
          coverUri={cover}
          isLiveTab={activeTab === 'live'}
          onUnlock={() => setUnlocking(true)}
        />
        {download.isDownloading && (
          <View role="status" pointerEvents="none" style={styles.badge}>
            <CupertinoActivityIndicator size={14} color={colors.text} />
            <Text kind="caption">{t('devices.cameraDownload.downloadingLabel')}</Text>
          </View>
        )}
        {(canControl || isFullscreen) && <PlayerControls control={control} onDownload={() => setSaving(true)} />}
      </CameraPlayerFrame>
      {!isFullscreen && (
        <>
          <View style={{ flex: 1 }}>
            {activeTab === 'live' ? (
              <LiveTabContent
                briefs={list.cameras}
                selectedDeviceId={selectedId || undefined}
                onDeviceChange={(id) => id && control.choose(id)}
                bottomInset={insets.bottom}
                isPtzEnabled={isPtzEnabled && hasCameraModule() && target.deviceSerial !== '' && !control.isWaiting}
                onTogglePtzEnabled={() => setPtzEnabled(!isPtzEnabled)}
                ptzActive={ptzActive}
                onPtzActiveChange={setPtzActive}
                onPtz={handlePtz}
                createSectorPath={createSectorPath}
              />
            ) : (
              <RecordTabContent
                bottomInset={insets.bottom}
                recordRange={{ start: recordings.day }}
                onRecordRangeChange={recordings.setDay}
                recordSource={recordings.source}
                onRecordSourceChange={recordings.setSource}
                recordLoading={!states.includes('failed') && (states.includes('loading') || recordings.isLoading)}
                recordFailed={recordings.hasFailed || states.includes('failed')}
                onRetry={states.includes('failed') ? home.reload : recordings.retry}
                recordClips={recordings.clips}
                recordGridItemWidth={(window.width - 32 - 20) / 3}
                formatDuration={formatDuration}
                onPlaybackClipChange={playback.choose}
              />
            )}
          </View>
          <TabRow
            tabs={(['live', 'record'] as const).map((key) => ({ key, label: t(`devices.cameraTabs.${key}`) }))}
            activeTab={activeTab}
            onTabChange={openTab}
            renderTab={({ key, label }, isSelected) => (
              <View style={styles.tab}>
                <Icon name={tabIcons[key]} color={isSelected ? colors.accent : colors.quiet} />
                <Text kind="caption" color={isSelected ? colors.accent : '$secondaryLabel'}>
                  {label}
                </Text>
              </View>
            )}
            style={[styles.tabs, { height: 64 + insets.bottom, paddingBottom: insets.bottom }]}
          />
        </>
      )}
      <DownloadSheet
        open={isSaving}
        onClose={() => setSaving(false)}
        isDownloading={download.isDownloading}
        onContinue={() => {
          setSaving(false);
          if (clip) void download.download(clip, target);
        }}
      />
      <CameraOfflineModal
        visible={control.isOffline}
        onBack={goBack}
        image={
          resolveSmartHomeDeviceVisual(
            { deviceTypeId: 'yscamera', deviceModel: firstText(selectedCamera?.deviceModel, isInitial && initial.deviceModel) },
            undefined,
            { context: 'detail' },
          ).image
        }
      />
      <UnlockDialog
        open={isUnlocking && control.isLocked}
        onClose={() => setUnlocking(false)}
        siteId={siteId}
        deviceId={selectedId}
        deviceSerial={target.deviceSerial}
        accessToken={access.token}
        onUnlocked={unlocked}
      />
    </PageBackground>
  );
}

const nothing: never[] = [];

/** The still that stands in for the live picture; a fresh one is taken now and then, and as the page is left. */
function useCover(
  home: CameraHome,
  initial: { deviceId: string; deviceSerial: string; fileId: string; siteId: string },
  isInitial: boolean,
  isLive: boolean,
  isWaiting: boolean,
) {
  const { selectedCamera, list, access } = home;
  const authToken = useAuthStore((state) => state.user.token);
  const isLoaded = list.state === 'ready' && !isWaiting;
  const cameras = useMemo(() => (selectedCamera && isLoaded ? [selectedCamera] : nothing), [selectedCamera, isLoaded]);
  const { token } = access;
  const getToken = useCallback(async () => token, [token]);
  const covers = useCameraCovers(initial.siteId, cameras, getToken, access.state === 'ready' && isLoaded && isLive, authToken);
  const canRefresh = selectedCamera && isLoaded && access.state === 'ready' && token !== '' && Number(selectedCamera.status) === 1;
  useCameraCoverOnExit(canRefresh ? { camera: selectedCamera, token, refresh: covers.refresh } : null);

  const given = isInitial ? getCameraCoverFileUri(initial.fileId) : undefined;
  return selectedCamera ? (covers(selectedCamera) ?? given) : (given ?? covers({ deviceId: initial.deviceId, deviceSerial: initial.deviceSerial }));
}

type PictureProps = { home: CameraHome; control: CameraPlayerControl; coverUri?: string; isLiveTab: boolean; onUnlock: () => void; onFirstFrame: () => void };

/** The player, or what stands in its place. */
function Picture({ home, control, coverUri, isLiveTab, onUnlock, onFirstFrame }: PictureProps) {
  const { t } = useTranslation();
  const { list, access, target } = home;
  const { clip } = control.playback;
  const hasCameras = list.cameras.length > 0;
  const canPlay = hasCameraModule() && canShowCamera(target);
  const busy = (
    <View role="status" pointerEvents="none" style={[styles.over, clip && { backgroundColor: '#000' }]}>
      <CupertinoActivityIndicator size="large" color={colors.text} />
      <Text kind="label">{t('devices.cameraPlayer.loading')}</Text>
    </View>
  );

  if (list.state === 'failed' || control.isUnconfirmed || (hasCameras && hasCameraModule() && access.state === 'failed')) {
    return (
      <View role="alert" style={styles.over}>
        <Text tone="secondary" textAlign="center">
          {getFailureText(list.error, t('common.loadFailed'))}
        </Text>
        <Button kind="secondary" icon="refresh" label={t('offline.retry')} onPress={home.reload} />
      </View>
    );
  }
  const isOpening = hasCameraModule() && access.state === 'loading' && !target.validateCode;
  if (shouldBlockCameraPlayer({ cameraListLoading: list.state === 'loading' || isOpening })) {
    return (
      <>
        {isLiveTab && !clip && <CameraLoadingCover uri={coverUri} />}
        {busy}
      </>
    );
  }
  if (!hasCameras || !hasCameraModule()) return <NoVideo />;
  const isAwaited = canPlay && !control.isLocked && !control.isOffline && (control.isLoading || access.state === 'loading');
  return (
    <>
      <CameraDetailPlayer
        key={control.identity}
        ref={control.player}
        coverUri={coverUri}
        token={access.token}
        deviceSerial={target.deviceSerial}
        validateCode={target.validateCode}
        cameraNo={target.cameraNo}
        autoPlay={control.autoPlay}
        fullscreen
        mode={clip ? 'playback' : 'live'}
        playbackSource={clip?.source}
        playbackStartTime={clip?.startTimeMs}
        playbackEndTime={clip?.endTimeMs}
        muted={control.isMuted}
        {...control.events}
        onFirstFrame={() => {
          onFirstFrame();
          control.events.onFirstFrame();
        }}
      />
      {shouldShowCameraLoadingOverlay({ initialLoading: isAwaited, cameraListLoading: false, hasCameras }) && busy}
      {control.isLocked && (
        <Touchable label={t('devices.cameraUnlock.hint')} onPress={onUnlock} style={[styles.over, styles.lock]}>
          <Icon name="lock" size={36} />
          <Text kind="label">{t('devices.cameraUnlock.hint')}</Text>
        </Touchable>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  over: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', gap: 10, padding: 16 },
  lock: { backgroundColor: 'rgba(52,56,64,0.92)' },
  badge: {
    position: 'absolute',
    top: 10,
    right: 10,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingVertical: 5,
    paddingHorizontal: 10,
    borderRadius: 14,
    backgroundColor: 'rgba(0,0,0,0.6)',
  },
  tabs: { position: 'absolute', left: 0, right: 0, bottom: 0, borderTopWidth: 1, borderTopColor: colors.line, backgroundColor: '#15171D' },
  tab: { alignItems: 'center', gap: 2 },
});
