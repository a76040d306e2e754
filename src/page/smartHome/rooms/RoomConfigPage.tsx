/*
 * Lets the user tick unassigned devices, choose a room, and save the ticked ones into it. The
 * ticks and the chosen room are kept as ids and checked against the loaded lists on each render,
 * so an id that has left its list drops out without an effect to clear it. The footer button
 * validates the selection and then runs the save, which removes the sent ids from the ticks.
 * Adding, renaming and deleting rooms goes through the shared dialogs, which report back so that
 * the ticks can be reset.
 */
import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { FlatList, ScrollView, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { GradientPlusIcon } from '@/components/ui/GradientPlusIcon';
import { LoadState } from '@/components/ui/LoadState';
import { rowGap } from '@/components/ui/rowGap';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { SECOND_TAP_MS, useAction } from '@/hooks/useAction';
import { colors } from '@/lib/colors';
import { toggled } from '@/lib/toggled';
import { isUnassignedRoom } from '@/models/smartHome/deviceRooms';
import { readDeviceId } from '@/models/smartHome/records';
import { UNASSIGNED } from '@/models/smartHome/roomTabs';
import { useDevices } from '@/queries/deviceLists';
import { putIntoRoom } from '@/queries/deviceRoom';
import { useRooms } from '@/queries/rooms';
import { useSelectedSiteId } from '@/stores/site';
import { showToast } from '@/stores/toast';
import { RoomOption } from './RoomOption';
import { RoomConfigDeviceTile } from './RoomConfigDeviceTile';
import { useRoomDialogs } from './useRoomDialogs';

const PLUS = 28;
/**
 * Made once outside the component: a component created anew on each render would be a new type to
 * React, and the separators would be remounted.
 */
const Gap = rowGap(14);

/** Puts devices that belong to no room yet into one. */
export function RoomConfigPage() {
  const siteId = useSelectedSiteId();
  // The key remounts everything when the site changes, so ticks and the chosen room of one site
  // can't be carried to another.
  return <RoomConfig key={siteId} siteId={siteId} />;
}

const Quiet = ({ text }: { text: string }) => (
  <Text tone="secondary" textAlign="center" paddingVertical={24}>
    {text}
  </Text>
);

const Busy = () => (
  <View style={{ alignItems: 'center', paddingVertical: 24 }}>
    <CupertinoActivityIndicator />
  </View>
);

function RoomConfig({ siteId }: { siteId: string }) {
  const { t } = useTranslation('smartHome');
  // Holds ids as they were ticked, some of which may have left the list since. Read deviceIds for
  // what really counts.
  const [picked, setPicked] = useState<string[]>([]);
  // Empty until the user chooses a room or a dialog reports one; the first room offered stands in
  // meanwhile.
  const [chosenId, setChosenId] = useState('');
  const rooms = useRooms(siteId);
  const devices = useDevices(siteId, { roomId: UNASSIGNED });
  const { data: listed = [] } = devices;

  // The unassigned entry is left out, because the devices listed here are already in it and it is
  // no target to save to.
  const offered = (rooms.data ?? []).filter(({ roomId }) => !isUnassignedRoom(roomId));
  // The chosen room counts only while it is still offered. Otherwise, as after its deletion, the
  // first room is selected, and with no rooms the id is empty, which the save check catches.
  const roomId = (offered.find((room) => room.roomId === chosenId) ?? offered[0])?.roomId ?? '';
  const known = new Set(listed.map(readDeviceId));
  // With a, b and c ticked and only a and c still listed, this gives a and c. The counter, the
  // ticks and the save all use it, so the user sees just what is sent.
  const deviceIds = picked.filter((id) => known.has(id));

  // A change to the rooms clears the ticks. An id that is passed along becomes the choice; if the
  // list doesn't contain it yet, the first room shows as selected until it does.
  const { dialogs, openAddRoomDialog, openEditRoomDialog, openDeleteRoomDialog } = useRoomDialogs(siteId, (savedId) => {
    setPicked([]);
    if (savedId) setChosenId(savedId);
  });

  // Starts at minus infinity so that the time since the last save is infinite, and a first tap
  // with nothing ticked does get its warning.
  const savedAt = useRef(-Infinity);
  // Room and ids are arguments and not read from state inside, so onDone receives exactly the ids
  // that were sent, even if the ticks have changed meanwhile.
  const save = useAction((room: string, ids: string[]) => putIntoRoom(siteId, room, ids), {
    of: siteId,
    failureText: t('设备分配失败'),
    onDone: (_result, _room, sent) => {
      // Noted as soon as the save is done, since the ticks are emptied next and a late second tap
      // compares itself with this time.
      savedAt.current = performance.now();
      // What was picked since is still to be saved.
      setPicked((ids) => ids.filter((id) => !sent.includes(id)));
      showToast(t('设备分配成功'), { type: 'success', duration: 2000 });
    },
  });

  function saveRoomDeviceBindings() {
    // Devices are checked before the room, so with both missing the user is told about the devices
    // first. The texts are translation keys, translated when the toast is shown.
    const missing = deviceIds.length === 0 ? '请选择至少一个设备' : !roomId ? '请选择房间' : null;
    if (!missing) void save.run(roomId, deviceIds);
    // The second tap of a double tap meets the selection that the first one has emptied.
    else if (performance.now() - savedAt.current > SECOND_TAP_MS) showToast(t(missing), { type: 'warning', duration: 2000 });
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
        <FlatList
          data={listed}
          numColumns={2}
          keyExtractor={(device, index) => readDeviceId(device) || `device-${index}`}
          renderItem={({ item }) => <RoomConfigDeviceTile device={item} selected={deviceIds.includes(readDeviceId(item))} onToggle={toggle} />}
          ListEmptyComponent={
            <LoadState of={devices} skeleton={<Busy />}>
              <Quiet text={t('暂无可分配设备')} />
            </LoadState>
          }
          columnWrapperStyle={{ justifyContent: 'space-between' }}
          ItemSeparatorComponent={Gap}
          contentContainerStyle={{ paddingHorizontal: 16, paddingBottom: 14 }}
        />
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
            <RoomOption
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
              <LoadState of={rooms} skeleton={<Busy />}>
                <Quiet text={t('暂无房间')} />
              </LoadState>
            </View>
          )}
        </ScrollView>
      </View>
      {dialogs}
    </Screen>
  );
}
