import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { DeleteDeviceModal, type DeviceRemoval } from '@/components/devicePage/DeleteDeviceModal';
import { DeviceDetailScreen } from '@/components/devicePage/DeviceDetailScreen';
import { DeviceLoading } from '@/components/devicePage/DeviceLoading';
import { DeviceNameEditModal } from '@/components/devicePage/DeviceNameEditModal';
import { DeviceOfflineModal } from '@/components/devicePage/DeviceOfflineModal';
import { DeviceRoomAssignModal } from '@/components/devicePage/DeviceRoomAssignModal';
import { DeviceActionMenu } from '@/components/ui/DeviceActionMenu';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { useLeavePage } from '@/hooks/useLeavePage';
import { useTextParams } from '@/hooks/useTextParams';
import { toText } from '@/lib/text';
import { resolveDeviceVisualData, resolveOnlineActive } from '@/models/smartHome/deviceDetail';
import { buildActionDevice, isInRoom, resolveDeviceRoomId, withDeviceName, withDeviceRoom } from '@/models/smartHome/deviceLoad';
import { useSmartHomeDevice } from '@/queries/smartHomeDevice';
import { getFailureText } from '@/services/answers';
import { useSiteStore } from '@/stores/site';
import { renderDevicePage } from './renderDevicePage';

type Dialog = 'rename' | 'room' | DeviceRemoval;

/** One smart-home device of the selected site: its state, its commands, its records, and what can be done with it. */
export function GenericSmartHomeDevicePage() {
  const { t } = useTranslation('smartHome');
  const leave = useLeavePage();
  const { devId = '', devTypeId = '' } = useTextParams<'devId' | 'devTypeId'>();
  const deviceId = devId.trim();
  const homeId = useSiteStore(({ site }) => toText(site?.containerId));
  const device = useSmartHomeDevice({ homeId, deviceId, deviceTypeId: devTypeId });
  const { deviceInfo, deviceAttrInfo, known, isLoading, hasFailed, error, reload, pull, refresh, edit } = device;
  const [dialog, setDialog] = useState<Dialog | null>(null);
  const close = () => setDialog(null);

  const isOffline = !isLoading && resolveOnlineActive(deviceInfo, deviceAttrInfo) === false;
  /** Told once until the device has been seen again. */
  const [toldOffline, setToldOffline] = useState<string | null>(null);
  if (toldOffline !== null && (!isOffline || toldOffline !== deviceId)) setToldOffline(null);

  const target = buildActionDevice(known, deviceId);
  const roomId = resolveDeviceRoomId(known);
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
            onRemovePress={isInRoom(known) ? () => setDialog('remove') : undefined}
            onDeletePress={() => setDialog('delete')}
          />
        )
      }
      pull={isLoading || !homeId || !deviceId ? undefined : pull}
      overlay={
        <>
          <DeviceNameEditModal
            open={dialog === 'rename'}
            homeId={homeId}
            device={target}
            onRequestClose={close}
            onRenamed={(_id, name) => edit((detail) => withDeviceName(detail, name))}
          />
          <DeviceRoomAssignModal
            open={dialog === 'room'}
            homeId={homeId}
            deviceId={deviceId}
            currentRoomId={roomId}
            onRequestClose={close}
            onAssigned={(room) => {
              edit((detail) => withDeviceRoom(detail, homeId, room));
              void reload().catch(() => null);
            }}
          />
          <DeleteDeviceModal
            open={removal !== undefined}
            homeId={homeId}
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
          {hasFailed && <LoadFailedNotice text={getFailureText(error, '')} onRetry={() => void refresh()} />}
          {renderDevicePage({ deviceInfo, deviceAttrInfo, homeId, deviceId, onDeviceDetailRefresh: reload }, devTypeId)}
        </>
      )}
    </DeviceDetailScreen>
  );
}
