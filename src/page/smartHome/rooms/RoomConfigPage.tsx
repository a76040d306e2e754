import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FlatList, ScrollView, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { colors } from '@/components/ui/colors';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { GradientPlusIcon } from '@/components/ui/GradientPlusIcon';
import { LoadState } from '@/components/ui/LoadState';
import { rowGap } from '@/components/ui/rowGap';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useAction } from '@/hooks/useAction';
import { toText } from '@/lib/text';
import { toggled } from '@/lib/toggled';
import { isUnassignedRoom } from '@/models/smartHome/deviceRooms';
import { readDeviceId } from '@/models/smartHome/records';
import { UNASSIGNED } from '@/models/smartHome/roomTabs';
import { roomChanges, useRoomDevices, useRooms } from '@/queries/smartHome';
import { requireSuccess } from '@/services/answers';
import { saveRoomDevice } from '@/services/api/smartHome';
import { useSiteStore } from '@/stores/site';
import { showToast } from '@/stores/toast';
import { RoomChoice } from './RoomChoice';
import { RoomConfigDeviceTile } from './RoomConfigDeviceTile';
import { useRoomDialogs } from './useRoomDialogs';

const PLUS = 28;
const Gap = rowGap(14);

/** Puts devices that belong to no room yet into one. */
export function RoomConfigPage() {
  const homeId = useSiteStore(({ site }) => toText(site?.containerId));
  return <RoomConfig key={homeId} homeId={homeId} />;
}

const Quiet = ({ text }: { text: string }) => (
  <Text tone="secondary" textAlign="center" paddingVertical={24}>
    {text}
  </Text>
);

const Busy = () => (
  <View role="status" style={{ alignItems: 'center', paddingVertical: 24 }}>
    <CupertinoActivityIndicator />
  </View>
);

function RoomConfig({ homeId }: { homeId: string }) {
  const { t } = useTranslation('smartHome');
  const [picked, setPicked] = useState<string[]>([]);
  const [chosenId, setChosenId] = useState('');
  const rooms = useRooms(homeId);
  const devices = useRoomDevices(homeId, UNASSIGNED);
  const isEmpty = homeId === '';

  const offered = (rooms.data ?? []).filter(({ roomId }) => !isUnassignedRoom(roomId));
  const roomId = (offered.find((room) => room.roomId === chosenId) ?? offered[0])?.roomId ?? '';
  const known = new Set(devices.items.map(readDeviceId));
  const deviceIds = picked.filter((id) => known.has(id));

  const { dialogs, openAddRoomDialog, openEditRoomDialog, openDeleteRoomDialog } = useRoomDialogs(homeId, (savedId) => {
    setPicked([]);
    if (savedId) setChosenId(savedId);
  });

  const save = useAction(async (room: string, ids: string[]) => void requireSuccess(await saveRoomDevice({ homeId, roomId: room, deviceIds: ids })), {
    of: homeId,
    changes: roomChanges(homeId),
    failureText: t('设备分配失败'),
    onDone: () => {
      setPicked([]);
      showToast(t('设备分配成功'), { type: 'success', duration: 2000 });
    },
  });

  function saveRoomDeviceBindings() {
    const missing = deviceIds.length === 0 ? '请选择至少一个设备' : !roomId ? '请选择房间' : null;
    if (missing) showToast(t(missing), { type: 'warning', duration: 2000 });
    else void save.run(roomId, deviceIds);
  }

  // A device without an id can't be named to the service.
  const toggle = (id: string) => id && setPicked((ids) => toggled(ids, id));

  return (
    <Screen scroll={false} title={t('配置房间')} footer={<Button label={t('保存')} busy={save.isBusy} onPress={saveRoomDeviceBindings} />}>
      <View style={{ flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 16, paddingTop: 8, paddingBottom: 12 }}>
        <Text role="heading" aria-level={2} strong>
          {t('选择设备')}
        </Text>
        <Text figures tone="secondary">
          {t('已选（')}
          <Text figures tone="accent">
            {deviceIds.length}
          </Text>
          {t('）')}
        </Text>
      </View>
      <View style={{ flexShrink: 1, flexBasis: 350, minHeight: 154 }}>
        {devices.state === 'loading' && !isEmpty ? (
          <Busy />
        ) : (
          <FlatList
            data={devices.items}
            numColumns={2}
            keyExtractor={(device, index) => readDeviceId(device) || `device-${index}`}
            renderItem={({ item }) => <RoomConfigDeviceTile device={item} selected={deviceIds.includes(readDeviceId(item))} onToggle={toggle} />}
            ListEmptyComponent={
              devices.state === 'failed' ? (
                <LoadState state="failed" onRetry={() => void devices.refresh()} children={null} />
              ) : (
                <Quiet text={t('暂无可分配设备')} />
              )
            }
            columnWrapperStyle={{ justifyContent: 'space-between' }}
            ItemSeparatorComponent={Gap}
            contentContainerStyle={{ paddingHorizontal: 16, paddingBottom: 14 }}
          />
        )}
      </View>
      <View style={{ flex: 1, minHeight: 170, borderTopLeftRadius: 20, borderTopRightRadius: 20, backgroundColor: colors.card }}>
        <View style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', minHeight: 56, paddingHorizontal: 16 }}>
          <Text role="heading" aria-level={2} strong>
            {t('选择房间')}
          </Text>
          {rooms.data && (
            <Touchable label={t('新增房间')} size={PLUS} onPress={openAddRoomDialog}>
              <GradientPlusIcon size={PLUS} />
            </Touchable>
          )}
        </View>
        <ScrollView
          role="radiogroup"
          aria-label={t('选择房间')}
          contentContainerStyle={{
            flexDirection: 'row',
            flexWrap: 'wrap',
            justifyContent: 'space-between',
            rowGap: 12,
            paddingHorizontal: 16,
            paddingBottom: 12,
          }}
        >
          {offered.map((room) => (
            <RoomChoice
              key={room.roomId}
              room={room}
              isSelected={room.roomId === roomId}
              onSelect={() => setChosenId(room.roomId)}
              onEdit={() => openEditRoomDialog(room)}
              onDelete={() => openDeleteRoomDialog(room)}
            />
          ))}
          {offered.length === 0 && (
            <View style={{ flex: 1 }}>
              {rooms.state === 'loading' && !isEmpty ? (
                <Busy />
              ) : rooms.state === 'failed' ? (
                <LoadState state="failed" onRetry={() => void rooms.refresh()} children={null} />
              ) : (
                <Quiet text={t('暂无房间')} />
              )}
            </View>
          )}
        </ScrollView>
      </View>
      {dialogs}
    </Screen>
  );
}
