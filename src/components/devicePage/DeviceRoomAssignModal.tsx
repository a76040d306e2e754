/*
 * Lets the user pick one of the site's rooms and moves the device there. The outer component owns
 * the modal, while Content loads the rooms, holds the choice and runs the move. Content reports
 * the start and end of a move upwards, because closing has to be held back in the outer part.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, View } from 'react-native';
import { useAction } from '@/hooks/useAction';
import { isUnassignedRoom, type RoomChoice } from '@/models/smartHome/deviceRooms';
import { MoveFailure, moveDevice } from '@/queries/deviceRoom';
import { useRoomChoices } from '@/queries/rooms';
import { getFailureText } from '@/services/answers';
import { showToast } from '@/stores/toast';
import { AppModal } from '../ui/AppModal';
import { ChoiceButtons } from '../ui/ChoiceButtons';
import { Chip } from '../ui/Chip';
import { CupertinoActivityIndicator } from '../ui/CupertinoActivityIndicator';
import { DialogTitle } from '../ui/DialogTitle';
import { LoadState } from '../ui/LoadState';

type Props = {
  open: boolean;
  siteId: string;
  deviceId: string;
  /** The room in which the device is now. */
  currentRoomId: string;
  onRequestClose: () => void;
  onAssigned?: (room: RoomChoice) => unknown;
};

/** Moves a device into another room of the site. */
export function DeviceRoomAssignModal({ open, onRequestClose, ...props }: Props) {
  // Lives here rather than in Content because it decides whether AppModal gets a close handler:
  // there is none during a move.
  const [isMoving, setMoving] = useState(false);
  return (
    <AppModal open={open} onRequestClose={isMoving ? undefined : onRequestClose} contentStyle={{ gap: 16 }}>
      <Content {...props} onRequestClose={onRequestClose} onMoving={setMoving} />
    </AppModal>
  );
}

function Content({ siteId, deviceId, currentRoomId, onRequestClose, onAssigned, onMoving }: Omit<Props, 'open'> & { onMoving: (isMoving: boolean) => void }) {
  const { t } = useTranslation('smartHome');
  const choices = useRoomChoices(siteId);
  const { data: rooms = [] } = choices;
  // Starts at the current room, so its chip is marked at once. The initial value is read only when
  // Content mounts; a later change of currentRoomId doesn't alter the choice.
  const [chosenId, setChosenId] = useState(currentRoomId);
  // A device without a room is moved from an empty id. For a device in room r1, from is r1, and
  // confirming stays disabled until another room is chosen.
  const from = isUnassignedRoom(currentRoomId) ? '' : currentRoomId;
  // Undefined while the rooms are loading or when the chosen id isn't among them; confirming is
  // then disabled.
  const chosen = rooms.find(({ roomId }) => roomId === chosenId);

  const move = useAction(
    async (roomId: string, roomName: string): Promise<RoomChoice> => {
      onMoving(true);
      try {
        await moveDevice(siteId, deviceId, from, roomId, roomName);
      } finally {
        // Runs after a failure too; otherwise the modal would stay without its close handler.
        onMoving(false);
      }
      // This becomes the room that onDone receives and hands to the caller.
      return { roomId, roomName };
    },
    {
      of: `${siteId} ${deviceId}`,
      onDone: (room) => {
        onRequestClose();
        showToast(t('设备分配成功'), { type: 'success', duration: 2000 });
        onAssigned?.(room);
      },
      // A MoveFailure brings its own text, used as the fallback when its cause yields none; other
      // failures show the text that useAction prepared.
      onFailure: (text, failure) =>
        showToast(failure instanceof MoveFailure ? getFailureText(failure.cause, t(failure.text)) : text, { type: 'alarm', duration: 2000 }),
    },
  );

  return (
    <>
      <DialogTitle>{t('配置房间')}</DialogTitle>
      <ScrollView style={{ flexGrow: 0, maxHeight: 280 }}>
        <LoadState
          of={choices}
          isEmpty={rooms.length === 0}
          emptyText={t('暂无房间')}
          failureText={t('房间列表加载失败')}
          skeleton={<CupertinoActivityIndicator style={{ alignSelf: 'center' }} />}
        >
          <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 8 }}>
            {rooms.map(({ roomId, roomName }) => (
              <Chip key={roomId} label={roomName} selected={roomId === chosenId} disabled={move.isBusy} onPress={() => setChosenId(roomId)} />
            ))}
          </View>
        </LoadState>
      </ScrollView>
      <ChoiceButtons
        label={t('确认')}
        disabled={!siteId || !deviceId || !chosen || chosen.roomId === from}
        busy={move.isBusy}
        onPress={() => chosen && void move.run(chosen.roomId, chosen.roomName)}
        cancelLabel={t('取消')}
        onCancel={onRequestClose}
      />
    </>
  );
}
