/*
 * Lists a site's rooms and lets the user reorder them by dragging or stepping, then save the
 * order. The user's order is kept as a list of ids laid over the loaded rooms, and exists only
 * while it differs from the service's. Both ways of moving end in that same state, which decides
 * whether the footer offers the save button or the hint and whether leaving is guarded. Drag
 * positions live in shared values outside React, and the page itself knows only which room is
 * being dragged.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { RefreshControl, ScrollView, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { dropClicks } from '@/components/ui/dropClicks';
import { GradientPlusIcon } from '@/components/ui/GradientPlusIcon';
import { holdScroll } from '@/components/ui/holdScroll';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { LoadState } from '@/components/ui/LoadState';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useAction } from '@/hooks/useAction';
import { useLeaveGuard } from '@/hooks/useLeaveGuard';
import { colors } from '@/lib/colors';
import { isUnassignedRoom } from '@/models/smartHome/deviceRooms';
import { sortRooms, useRooms } from '@/queries/rooms';
import { useSelectedSiteId } from '@/stores/site';
import { showToast } from '@/stores/toast';
import { arrangeRooms, getOrderKey, moveId, ROOM_ROW_HEIGHT, ROOM_ROW_STEP } from './roomOrder';
import { RoomListItem } from './RoomListItem';
import { useRoomDialogs } from './useRoomDialogs';
import { useRoomDrag } from './useRoomDrag';

const PLUS = 22;

/** The rooms of the selected site, to be put in order, added, renamed and deleted. */
export function RoomManagementPage() {
  const siteId = useSelectedSiteId();
  // The key starts afresh for each site, so an unsaved order can't be applied to the rooms of
  // another.
  return <RoomManagement key={siteId} siteId={siteId} />;
}

function RoomManagement({ siteId }: { siteId: string }) {
  const { t } = useTranslation('smartHome');
  const known = useRooms(siteId);
  /** The order that the user has made; null while it is the service's. */
  const [order, setOrder] = useState<string[] | null>(null);
  // The unassigned entry isn't a room to be moved, renamed or deleted, so it is left out here and
  // from the ids that are saved.
  const listed = (known.data ?? []).filter(({ roomId }) => !isUnassignedRoom(roomId));
  const rooms = arrangeRooms(listed, order);
  const roomIds = rooms.map(({ roomId }) => roomId);
  // Compares the order shown with the loaded one. With a, b, c loaded, moving c up makes it
  // unsaved, and moving it back down makes it saved again without any request.
  const isUnsaved = getOrderKey(rooms) !== getOrderKey(listed);
  // Moved back, it is the service's again, and follows what others change.
  if (order && !isUnsaved) setOrder(null);
  useLeaveGuard(isUnsaved);

  const { drag, draggedId, setDraggedId } = useRoomDrag(roomIds);
  const { dialogs, openAddRoomDialog, openEditRoomDialog, openDeleteRoomDialog } = useRoomDialogs(siteId);

  // Sends the complete list of ids as shown, not just the room that was moved.
  const save = useAction((ids: string[]) => sortRooms(siteId, ids), {
    of: siteId,
    failureText: t('排序保存失败'),
    onDone: () => {
      // From here on the loaded list alone decides the order again, which also hides the save
      // button and lifts the leave guard. After a failure the user's order stays, ready for
      // another attempt.
      setOrder(null);
      showToast(t('排序保存成功'), { type: 'success', duration: 2000 });
    },
  });

  const list = useRef<View>(null);
  // Mirrors the dragged id in a ref, so that the guards below can read the present state without
  // being attached again for each drag.
  const isDragging = useRef(false);
  useEffect(() => {
    isDragging.current = draggedId !== '';
  }, [draggedId]);
  const hasRooms = rooms.length > 0;
  // Runs again when the first room appears or the last one goes, because the view that the guards
  // attach to is only mounted while there are rooms.
  useEffect(() => {
    const releases = [holdScroll, dropClicks].map((guard) => guard(list.current, () => isDragging.current));
    // Each guard returns its own release, called on unmount and before the guards are attached
    // again.
    return () => releases.forEach((release) => release());
  }, [hasRooms]);

  function step(index: number, steps: number) {
    // Keeps the target within the list: of five rooms, index 3 with 4 steps gives 7 and is held to
    // 4, and index 1 with -3 steps gives 0.
    const to = Math.min(Math.max(0, index + steps), rooms.length - 1);
    // Nothing moves while a save is running, since its success discards the local order and such a
    // move would be lost with it. Dragging is disabled for the same reason.
    if (to !== index && !save.isBusy) setOrder(moveId(roomIds, index, to));
  }

  return (
    <Screen
      scroll={false}
      title={t('房间管理')}
      rightSlot={
        <Touchable label={t('新增房间')} size={PLUS} onPress={openAddRoomDialog}>
          <GradientPlusIcon size={PLUS} />
        </Touchable>
      }
      footer={
        hasRooms &&
        (isUnsaved ? (
          <Button label={t('保存排序')} busy={save.isBusy} onPress={() => void save.run(roomIds)} />
        ) : (
          <Text tone="secondary" textAlign="center" minHeight={48} paddingTop={12}>
            {t('长按拖拽调整显示顺序')}
          </Text>
        ))
      }
    >
      <ScrollView
        scrollEnabled={draggedId === ''}
        refreshControl={<RefreshControl {...known.pull} tintColor={colors.highlight} />}
        contentContainerStyle={{ paddingHorizontal: 16, paddingTop: 12, paddingBottom: 32, gap: 12 }}
      >
        {hasRooms && known.error !== null && <LoadFailedNotice of={known} />}
        {hasRooms ? (
          <View ref={list} style={{ height: (rooms.length - 1) * ROOM_ROW_STEP + ROOM_ROW_HEIGHT }}>
            {rooms.map((room, index) => (
              <RoomListItem
                key={room.roomId}
                room={room}
                index={index}
                roomIds={roomIds}
                dragging={room.roomId === draggedId}
                dragEnabled={!save.isBusy}
                drag={drag}
                onDragStart={setDraggedId}
                onDragEnd={(ids) => {
                  // Called when the row has come to rest. A drag taken away by the system returns
                  // the ids it started with, so it leaves the order as it was.
                  setOrder(ids);
                  setDraggedId('');
                }}
                onStep={(steps) => step(index, steps)}
                onEdit={openEditRoomDialog}
                onDelete={openDeleteRoomDialog}
              />
            ))}
          </View>
        ) : (
          <LoadState
            of={known}
            isEmpty
            emptyText={t('暂无房间')}
            failureText={t('房间列表加载失败')}
            skeleton={
              <View style={{ alignItems: 'center', paddingVertical: 120 }}>
                <CupertinoActivityIndicator size="large" color={colors.highlight} />
              </View>
            }
          />
        )}
      </ScrollView>
      {dialogs}
    </Screen>
  );
}
