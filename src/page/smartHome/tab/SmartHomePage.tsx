/*
 * Shows the selected site as one list: scenes on top, room tabs that stick, then device totals for
 * the whole home or device cards for a room. The chosen tab decides which content is queried, and
 * that content is turned into rows for SmartHomeRow. Without rows, the section footer takes over
 * with the loading, failed or empty state. Pulling down reads both the rooms and the content
 * again.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { RefreshControl, SectionList, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/components/ui/Button';
import { getMainTabListBottomInset } from '@/components/ui/layout';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { PageBackground } from '@/components/ui/PageBackground';
import { tellPlace } from '@/components/ui/tellPlace';
import { useNavigateOnce } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { toText } from '@/lib/text';
import { readDeviceId } from '@/models/smartHome/records';
import { toPairs, UNASSIGNED, WHOLE_HOME } from '@/models/smartHome/roomTabs';
import { forgetRoomContent, useRoomContent } from '@/queries/deviceLists';
import { useRooms } from '@/queries/rooms';
import { usePull } from '@/queries/useLiveQuery';
import type { SelectedSite } from '@/stores/site';
import { useQuickSwitch } from '../commands/useQuickSwitch';
import { resolveRoomClimateSummary } from './roomClimate';
import { HomeScenes } from './HomeScenes';
import { RoomContentState } from './RoomContentState';
import { RoomTabs } from './RoomTabs';
import { SmartHomeHeader } from './SmartHomeHeader';
import { SmartHomeRow, type Row } from './SmartHomeRow';
import { useDeviceListEvents } from './useDeviceListEvents';

/**
 * Serves both as the first tab and as the room to fall back on.
 */
const wholeHome = { roomId: WHOLE_HOME };

export function SmartHomePage({ site }: { site: SelectedSite }) {
  const { t } = useTranslation('smartHome');
  const navigate = useNavigateOnce();
  const bottom = getMainTabListBottomInset(useSafeAreaInsets());
  const siteId = toText(site.containerId);
  const [selectedId, setSelectedId] = useState<string>(WHOLE_HOME);

  const rooms = useRooms(siteId);
  // The whole home is there from the start, even while the rooms are being read or can't be.
  const tabs = [wholeHome, ...(rooms.data ?? [])];
  // A room that is gone gives way to the whole home.
  const room = tabs.find(({ roomId }) => roomId === selectedId) ?? wholeHome;
  // Everything below goes by this id, not by selectedId, which may still name a room that is gone.
  // Should that room come back to the list, it is chosen again.
  const { roomId } = room;
  const isWholeHome = roomId === WHOLE_HOME;
  // The tab of unassigned devices lists devices as a room does, but has no climate row and offers
  // other actions.
  const isRealRoom = !isWholeHome && roomId !== UNASSIGNED;

  const content = useRoomContent(siteId, roomId);
  // Empty while nothing has been read, which leaves no rows and so brings up the footer's state.
  const { data: items = [] } = content;
  const pull = usePull(() => Promise.all([rooms.refresh(), content.refresh()]));
  useDeviceListEvents(siteId);

  const { switchingDeviceId, switchDevice } = useQuickSwitch(siteId, { roomId });

  // Compares with the room on show, so a press on the whole home does nothing after a fallback to
  // it. The target's content is forgotten before the selection changes, so the next render does
  // not start from what was kept of it.
  function select(id: string) {
    if (id === roomId) return;
    forgetRoomContent(siteId, id);
    setSelectedId(id);
    void rooms.refresh();
  }

  // The whole home passes no roomId at all, so neither the header nor the add-device route gets
  // its tab id as if it were a room.
  const place = { siteId: siteId, ...(!isWholeHome && { roomId }) };
  const addDevice = () => navigate({ pathname: '/page/smartHome/addDevice', params: place });
  const assignRooms = () => navigate('/page/smartHome/room-config');

  // Null also for a room without a climate sensor; the row is then left out.
  const climate = isRealRoom ? resolveRoomClimateSummary(items) : null;
  // Statistics and devices come from the same query, so isWholeHome must decide here how the items
  // are read. A row of devices is keyed by their ids, so it gets a new key when its pair changes.
  const rows: Row[] = isWholeHome
    ? toPairs(items).map((pair, index) => ({ key: `types-${index}`, types: pair }))
    : [...(climate ? [{ key: 'climate', climate }] : []), ...toPairs(items).map((pair) => ({ key: pair.map(readDeviceId).join(' '), devices: pair }))];

  // The list has a single section because only section headers stick: the scenes, as list header,
  // scroll away while the tabs stay. The notice about rooms needs rows on show, as without them
  // the footer's state already covers the rooms query.
  return (
    <PageBackground>
      <SmartHomeHeader {...place} name={toText(site.containerName)} />
      <SectionList
        sections={[{ key: 'rooms', data: rows }]}
        keyExtractor={({ key }) => key}
        stickySectionHeadersEnabled
        showsVerticalScrollIndicator={false}
        onLayout={tellPlace}
        initialNumToRender={4}
        maxToRenderPerBatch={4}
        windowSize={5}
        refreshControl={<RefreshControl {...pull} tintColor={colors.text} />}
        contentContainerStyle={{ paddingBottom: bottom }}
        ListHeaderComponent={<HomeScenes siteId={siteId} />}
        renderSectionHeader={() => (
          <>
            <RoomTabs rooms={tabs} selectedId={roomId} onSelect={select} onManage={() => navigate('/page/smartHome/room-management')} />
            {rooms.state === 'failed' && rows.length > 0 && (
              <View style={{ paddingHorizontal: 16, paddingBottom: 14 }}>
                <LoadFailedNotice of={rooms} />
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
          // A real room leads to assigning devices to it, the other tabs to adding one; text and
          // action both hang on isRealRoom.
          if (rows.length === 0) return <RoomContentState of={[content, rooms]} isRealRoom={isRealRoom} onPress={isRealRoom ? assignRooms : addDevice} />;
          // Devices without a room are followed by a button to assign them. Other tabs end with
          // their last row.
          return roomId === UNASSIGNED ? <Button label={t('配置房间')} onPress={assignRooms} style={{ minHeight: 56, marginHorizontal: 16 }} /> : null;
        }}
      />
    </PageBackground>
  );
}
