import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { RefreshControl, SectionList, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/components/ui/Button';
import { colors } from '@/components/ui/colors';
import { getMainTabListBottomInset } from '@/components/ui/layout';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { PageBackground } from '@/components/ui/PageBackground';
import { useNavigateOnce } from '@/hooks/navigation';
import { useQuickSwitch } from '@/hooks/useQuickSwitch';
import { toText } from '@/lib/text';
import { readDeviceId } from '@/models/smartHome/records';
import { resolveRoomClimateSummary } from '@/models/smartHome/roomClimate';
import { toPairs, UNASSIGNED, WHOLE_HOME } from '@/models/smartHome/roomTabs';
import { fetchRoomDevices, forgetRoomDevices, refreshRooms, replaceRoomDevice, useDeviceTypes, useRoomDevices, useRooms } from '@/queries/smartHome';
import { usePull } from '@/queries/useLiveQuery';
import type { SelectedSite } from '@/stores/site';
import { HomeScenes } from './HomeScenes';
import { RoomContentState } from './RoomContentState';
import { RoomTabs } from './RoomTabs';
import { SmartHomeHeader } from './SmartHomeHeader';
import { SmartHomeRow, type Row } from './SmartHomeRow';
import { useDeviceListEvents } from './useDeviceListEvents';

const wholeHome = { roomId: WHOLE_HOME };

export function SmartHomePage({ site }: { site: SelectedSite }) {
  const { t } = useTranslation('smartHome');
  const navigate = useNavigateOnce();
  const bottom = getMainTabListBottomInset(useSafeAreaInsets());
  const homeId = toText(site.containerId);
  const [selectedId, setSelectedId] = useState<string>(WHOLE_HOME);

  const rooms = useRooms(homeId);
  const tabs = [wholeHome, ...((!rooms.error && rooms.data) || [])];
  // A room that is gone gives way to the whole home.
  const room = tabs.find(({ roomId }) => roomId === selectedId) ?? wholeHome;
  const { roomId } = room;
  const isWholeHome = roomId === WHOLE_HOME;
  const isRealRoom = !isWholeHome && roomId !== UNASSIGNED;

  const types = useDeviceTypes(homeId, isWholeHome);
  // Two questions under one key would be asked in the words of the last: the whole home is no room.
  const devices = useRoomDevices(homeId, isWholeHome ? '' : roomId);
  const content = isWholeHome ? types : devices;
  const pull = usePull(() => refreshRooms(homeId));
  useDeviceListEvents(homeId);

  const { switchingDeviceId, switchDevice } = useQuickSwitch({
    homeId,
    readDevices: () => fetchRoomDevices(homeId, roomId),
    onDeviceRead: (device) => replaceRoomDevice(homeId, device),
  });

  function select(id: string) {
    if (id === roomId) return;
    forgetRoomDevices(homeId, id);
    setSelectedId(id);
    void rooms.refresh();
  }

  const place = { siteId: homeId, ...(!isWholeHome && { roomId }) };
  const addDevice = () => navigate({ pathname: '/page/smartHome/addDevice', params: place });
  const assignRooms = () => navigate('/page/smartHome/room-config');

  const climate = isRealRoom ? resolveRoomClimateSummary(devices.items) : null;
  const rows: Row[] = isWholeHome
    ? toPairs(types.items).map((pair, index) => ({ key: `types-${index}`, types: pair }))
    : [...(climate ? [{ key: 'climate', climate }] : []), ...toPairs(devices.items).map((pair) => ({ key: pair.map(readDeviceId).join(' '), devices: pair }))];

  return (
    <PageBackground>
      <SmartHomeHeader {...place} name={toText(site.containerName)} />
      <SectionList
        sections={[{ key: 'rooms', data: rows }]}
        keyExtractor={({ key }) => key}
        stickySectionHeadersEnabled
        showsVerticalScrollIndicator={false}
        initialNumToRender={4}
        maxToRenderPerBatch={4}
        windowSize={5}
        refreshControl={<RefreshControl {...pull} tintColor={colors.text} />}
        contentContainerStyle={{ paddingBottom: bottom }}
        ListHeaderComponent={<HomeScenes homeId={homeId} />}
        renderSectionHeader={() => (
          <>
            <RoomTabs rooms={tabs} selectedId={roomId} onSelect={select} onManage={() => navigate('/page/smartHome/room-management')} />
            {rooms.error !== null && content.state !== 'failed' && (
              <View style={{ paddingHorizontal: 16, paddingBottom: 14 }}>
                <LoadFailedNotice onRetry={() => void rooms.refresh()} />
              </View>
            )}
          </>
        )}
        renderItem={({ item }) => (
          <SmartHomeRow
            row={item}
            roomName={'roomName' in room ? toText(room.roomName) : ''}
            isSwitching={switchingDeviceId !== null}
            onSwitch={switchDevice}
          />
        )}
        renderSectionFooter={() => {
          if (rows.length === 0) {
            return (
              <RoomContentState
                state={content.state}
                isRealRoom={isRealRoom}
                onRetry={() => void refreshRooms(homeId)}
                onPress={isRealRoom ? assignRooms : addDevice}
              />
            );
          }
          return roomId === UNASSIGNED ? <Button label={t('配置房间')} onPress={assignRooms} style={{ minHeight: 56, marginHorizontal: 16 }} /> : null;
        }}
      />
    </PageBackground>
  );
}
