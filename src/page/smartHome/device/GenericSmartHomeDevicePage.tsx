import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { DeleteDeviceModal, type DeviceRemoval } from '@/components/devicePage/DeleteDeviceModal';
import { DeviceDetailScreen } from '@/components/devicePage/DeviceDetailScreen';
import { DeviceLoading } from '@/components/devicePage/DeviceLoading';
import { DeviceNameEditModal } from '@/components/devicePage/DeviceNameEditModal';
import { DeviceRoomAssignModal } from '@/components/devicePage/DeviceRoomAssignModal';
import { DeviceActionMenu } from '@/components/ui/DeviceActionMenu';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { useLeavePage } from '@/hooks/useLeavePage';
import { useTextParams } from '@/hooks/useTextParams';
import { toText } from '@/lib/text';
import { buildActionDevice, resolveDeviceRoomId, withDeviceRoom } from '@/models/smartHome/deviceAnswer';
import { isUnassignedRoom } from '@/models/smartHome/deviceRooms';
import { useDeviceRoom } from '@/queries/deviceRoom';
import { useSmartHomeDevice } from '@/queries/smartHomeDevice';
import { usePull } from '@/queries/useLiveQuery';
import { useReadHere } from '@/queries/useReadHere';
import { useSelectedSiteId } from '@/stores/site';
import { DeviceOfflineModal } from './DeviceOfflineModal';
import { resolveDeviceVisualData, resolveOnlineActive } from './deviceDetail';
import { renderDevicePage } from './renderDevicePage';

type Dialog = 'rename' | 'room' | DeviceRemoval;

/** What all smart-home devices but locks share: loading, renaming, room and removal. Within it stands the page of the device's kind. */
export function GenericSmartHomeDevicePage() {
  const { t } = useTranslation('smartHome');
  const leave = useLeavePage();
  const { devId = '', devTypeId = '' } = useTextParams<'devId' | 'devTypeId'>();
  const deviceId = devId.trim();
  const selectedId = useSelectedSiteId();
  // Of a home that is no longer the user's the service says so: without one, nobody would.
  const [siteId, setSiteId] = useState(selectedId);
  if (selectedId && selectedId !== siteId) setSiteId(selectedId);
  const device = useSmartHomeDevice({ siteId, deviceId, deviceTypeId: devTypeId });
  const { detail, known, state } = device;
  const deviceRoom = useDeviceRoom(siteId, deviceId);
  const { data: room } = deviceRoom;
  const pull = usePull(() => {
    // Without its room, the device shows all the same.
    void deviceRoom.refresh();
    return device.refresh();
  });
  const { deviceInfo, deviceAttrInfo } = state === 'ready' && room ? withDeviceRoom(detail, room) : detail;
  // Asked anew, the page stays: it may be waiting for the device to follow a command.
  const isLoading = state === 'loading' && !device.isOff && Object.keys(known).length === 0;
  const [dialog, setDialog] = useState<Dialog | null>(null);
  const close = () => setDialog(null);

  // It may have come back since an earlier look.
  const isReadHere = useReadHere(device).state === 'ready';
  const isOffline = isReadHere && resolveOnlineActive(deviceInfo, deviceAttrInfo) === false;
  /** Told once until the device has been seen again. */
  const [toldOffline, setToldOffline] = useState<string | null>(null);
  if (toldOffline !== null && (!isOffline || toldOffline !== deviceId)) setToldOffline(null);

  // Its own type decides before the one in the address, also while its state can't be read: another page would drop what is under way.
  const typeId = toText(known.deviceTypeId) || devTypeId;
  const target = buildActionDevice(known, deviceId);
  const roomId = room?.roomId || resolveDeviceRoomId(known);
  const removal = dialog === 'remove' || dialog === 'delete' ? dialog : undefined;

  return (
    <DeviceDetailScreen
      title={toText(known.deviceName) || t('设备')}
      headerRight={
        !isLoading &&
        target && (
          <DeviceActionMenu
            onRenamePress={() => setDialog('rename')}
            onAssignRoomPress={() => setDialog('room')}
            onRemovePress={isUnassignedRoom(roomId) ? undefined : () => setDialog('remove')}
            onDeletePress={() => setDialog('delete')}
          />
        )
      }
      pull={isLoading || device.isOff ? undefined : pull}
      overlay={
        <>
          <DeviceNameEditModal open={dialog === 'rename'} siteId={siteId} device={target} onRequestClose={close} />
          <DeviceRoomAssignModal open={dialog === 'room'} siteId={siteId} deviceId={deviceId} currentRoomId={roomId} onRequestClose={close} />
          <DeleteDeviceModal
            open={removal !== undefined}
            siteId={siteId}
            roomId={roomId}
            device={target}
            action={removal}
            onRequestClose={close}
            onCompleted={leave}
          />
          <DeviceOfflineModal
            visible={isOffline && toldOffline === null}
            image={resolveDeviceVisualData(deviceInfo, deviceAttrInfo).image}
            onConfirm={() => setToldOffline(deviceId)}
          />
        </>
      }
    >
      {isLoading ? (
        <DeviceLoading />
      ) : (
        <>
          {state === 'failed' && <LoadFailedNotice of={device} />}
          {renderDevicePage({ deviceInfo, deviceAttrInfo, siteId, deviceId, onDeviceDetailRefresh: device.reload }, typeId)}
        </>
      )}
    </DeviceDetailScreen>
  );
}
