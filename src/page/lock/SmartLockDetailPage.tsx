/*
 * Puts together the page of one lock: its status, the first alarm among its events, a live preview
 * and the timeline. The route names the lock, and the status, the events and the room are read for
 * it. A single `dialog` state decides which overlay is open, and the preview is suspended as long
 * as there is one. Live view and history open as pages of their own, with the lock's address
 * passed as route parameters.
 */
import { useState, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { DeleteDeviceModal, type DeviceRemoval } from '@/components/devicePage/DeleteDeviceModal';
import { DeviceDetailScreen } from '@/components/devicePage/DeviceDetailScreen';
import { DeviceNameEditModal } from '@/components/devicePage/DeviceNameEditModal';
import { DeviceRoomAssignModal } from '@/components/devicePage/DeviceRoomAssignModal';
import { Card } from '@/components/ui/Card';
import { DeviceActionMenu } from '@/components/ui/DeviceActionMenu';
import { Empty } from '@/components/ui/Empty';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { ClipDialog } from '@/components/video/ClipDialog';
import { useNavigateOnce } from '@/hooks/navigation';
import { useLeavePage } from '@/hooks/useLeavePage';
import { colors } from '@/lib/colors';
import { formatYmdHmsFromTs } from '@/lib/siteTime';
import { protectionColors } from '@/models/security/alarmColors';
import { isUnassignedRoom } from '@/models/smartHome/deviceRooms';
import { useDeviceRoom } from '@/queries/deviceRoom';
import { useLockEvents, useLockStatus } from '@/queries/lock';
import { AUTH_TYPE } from '@/services/serverArea';
import { useSiteStore } from '@/stores/site';
import { useAuthKind } from '@/stores/useAuthKind';
import { SMART_LOCK_VIDEO } from './lockLooks';
import { LockStatusCard } from './LockStatusCard';
import { SmartLockEventTimeline } from './SmartLockEventTimeline';
import { SmartLockLivePreview } from './SmartLockLivePreview';
import { useSmartLockRoute } from './useSmartLockRoute';

/**
 * One value for all overlays, so two of them can't be open together. The `DeviceRemoval` values
 * double as the action given to the delete dialog.
 */
type Dialog = 'rename' | 'room' | 'video' | DeviceRemoval;

/** The page of a door lock. */
export function SmartLockDetailPage() {
  const { t } = useTranslation('smartHome');
  const navigate = useNavigateOnce();
  const leave = useLeavePage();
  // Decides whether the live card is drawn at all. The live page makes the same check itself, so
  // change both together.
  const canViewLive = useAuthKind() === AUTH_TYPE.USER;
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  const { lock, isEnabled, isOnline, ...route } = useSmartLockRoute();
  const { siteId, deviceId } = lock;
  const state = useLockStatus(lock, isEnabled);
  const events = useLockEvents(lock);

  const [dialog, setDialog] = useState<Dialog | null>(null);
  const close = () => setDialog(null);
  // Holds the new name after a rename, so that the title and the dialogs change at once. Empty
  // means not renamed, and the `||` below then falls back to the route's name and last to the
  // general one.
  const [renamed, setRenamed] = useState('');
  // A hook can't be skipped, so a lock that isn't enabled is passed on as an empty site id.
  const { data: read } = useDeviceRoom(isEnabled ? siteId : '', deviceId);
  const name = renamed || route.deviceName || t('smartLock.name');
  // The room from the route bridges the time until the read one is there, and the read one wins
  // from then on.
  const room = read ?? route.room;
  // Undefined for the other overlays, which keeps the delete dialog closed while one of them is
  // open.
  const removal = dialog === 'remove' || dialog === 'delete' ? dialog : undefined;
  const device = { id: deviceId, deviceId, name, deviceName: name, deviceTypeId: 'smartLock' };

  // This return has to stay below all the hooks: React needs the same hooks in the same order in
  // every render, also when `isEnabled` changes.
  if (!isEnabled) {
    return (
      <DeviceDetailScreen title={name}>
        <Empty text={t('smartLock.stateUnavailable')} compact />
      </DeviceDetailScreen>
    );
  }
  // Takes the first alarm in the order of `events`, so that order decides which one the card
  // shows.
  const alarm = events.find(({ kind }) => kind === 'alarm');
  // Both links share these parameters. The live link adds `online` as '1' or '0', since route
  // parameters travel as text.
  const address = { homeId: siteId, deviceId, deviceName: name };
  // Removing from a room is offered only while the lock has one. A completed delete leaves the
  // page, but a completed removal stays on it, because the lock still exists.
  return (
    <DeviceDetailScreen
      title={name}
      pull={state.pull}
      headerRight={
        <DeviceActionMenu
          onRenamePress={() => setDialog('rename')}
          onAssignRoomPress={() => setDialog('room')}
          onRemovePress={isUnassignedRoom(room.roomId) ? undefined : () => setDialog('remove')}
          onDeletePress={() => setDialog('delete')}
        />
      }
      overlay={
        <>
          <DeviceNameEditModal open={dialog === 'rename'} siteId={siteId} device={device} onRequestClose={close} onRenamed={(_id, next) => setRenamed(next)} />
          <DeviceRoomAssignModal open={dialog === 'room'} siteId={siteId} deviceId={deviceId} currentRoomId={room.roomId} onRequestClose={close} />
          <DeleteDeviceModal
            open={removal !== undefined}
            siteId={siteId}
            roomId={room.roomId}
            device={device}
            action={removal}
            onRequestClose={close}
            onCompleted={(action) => action === 'delete' && leave()}
          />
          <ClipDialog open={dialog === 'video'} onClose={close} source={SMART_LOCK_VIDEO} settles />
        </>
      }
    >
      <LockStatusCard state={state} roomName={room.roomName} isOnline={isOnline} />
      {alarm && (
        <Card style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
          <Icon name="alert" size={26} color={protectionColors.warning} />
          <View style={{ flex: 1, gap: 2 }}>
            <Text strong color={protectionColors.warning}>
              {t(alarm.titleKey)}
            </Text>
            <Text kind="caption" figures tone="secondary">
              {formatYmdHmsFromTs(alarm.time, siteTimezone)}
            </Text>
          </View>
        </Card>
      )}
      {canViewLive && (
        <Card style={{ gap: 12 }}>
          <CardLink onPress={() => navigate({ pathname: '/page/smartHome/smart-lock-live', params: { ...address, online: isOnline ? '1' : '0' } })}>
            {t('smartLock.live')}
          </CardLink>
          <SmartLockLivePreview online={isOnline} suspended={dialog !== null} />
        </Card>
      )}
      <Card style={{ gap: 8 }}>
        <CardLink onPress={() => navigate({ pathname: '/page/smartHome/smart-lock-history', params: address })}>{t('smartLock.allEvents')}</CardLink>
        <SmartLockEventTimeline events={events} onPlayVideo={() => setDialog('video')} />
      </Card>
    </DeviceDetailScreen>
  );
}

/**
 * The heading of a card, where the whole row can be pressed and not just the arrow.
 */
const CardLink = ({ onPress, children }: { onPress: () => void; children: ReactNode }) => (
  <Touchable onPress={onPress} style={{ flexDirection: 'row', alignItems: 'center' }}>
    <Text strong flex={1}>
      {children}
    </Text>
    <Icon name="chevron-right" color={colors.quiet} />
  </Touchable>
);
