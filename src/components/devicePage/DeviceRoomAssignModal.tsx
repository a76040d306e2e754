import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, View } from 'react-native';
import { useAction } from '@/hooks/useAction';
import { toText } from '@/lib/text';
import { isUnassignedRoom, MoveFailure, moveDeviceToRoom, type RoomChoice } from '@/models/smartHome/deviceRooms';
import { useRoomChoices } from '@/queries/smartHomeDevice';
import { getFailureText } from '@/services/answers';
import { showToast } from '@/stores/toast';
import { AppModal } from '../ui/AppModal';
import { Button } from '../ui/Button';
import { ChoiceButtons } from '../ui/ChoiceButtons';
import { Chip } from '../ui/Chip';
import { CupertinoActivityIndicator } from '../ui/CupertinoActivityIndicator';
import { DialogTitle } from '../ui/DialogTitle';
import { Text } from '../ui/Text';

type Props = {
  open: boolean;
  homeId?: unknown;
  deviceId?: unknown;
  /** The room in which the device is now. */
  currentRoomId?: unknown;
  onRequestClose: () => void;
  onAssigned?: (room: RoomChoice) => unknown;
};

/** Moves a device into another room of the site. */
export function DeviceRoomAssignModal({ open, onRequestClose, ...props }: Props) {
  const [isMoving, setMoving] = useState(false);
  return (
    <AppModal open={open} onRequestClose={isMoving ? undefined : onRequestClose} contentStyle={{ gap: 16 }}>
      <Content {...props} onRequestClose={onRequestClose} onMoving={setMoving} />
    </AppModal>
  );
}

function Content({ homeId, deviceId, currentRoomId, onRequestClose, onAssigned, onMoving }: Omit<Props, 'open'> & { onMoving: (isMoving: boolean) => void }) {
  const { t } = useTranslation('smartHome');
  const [site, device, current] = [homeId, deviceId, currentRoomId].map(toText) as [string, string, string];
  const { data: rooms = [], state, error, refresh } = useRoomChoices(site);
  const [chosenId, setChosenId] = useState(current);
  const [isRoomless, setRoomless] = useState(false);
  const from = isRoomless || isUnassignedRoom(current) ? '' : current;
  const chosen = rooms.find(({ roomId }) => roomId === chosenId);

  const move = useAction(
    async (room: RoomChoice) => {
      onMoving(true);
      try {
        await moveDeviceToRoom({ homeId: site, deviceId: device, from, to: room.roomId });
      } finally {
        onMoving(false);
      }
      return room;
    },
    {
      of: `${site} ${device}`,
      idOf: ({ roomId }) => roomId,
      onDone: (room) => {
        onRequestClose();
        showToast(t('设备分配成功'), { type: 'success', duration: 2000 });
        onAssigned?.(room);
      },
      onFailure: (text, failure) => {
        const isMove = failure instanceof MoveFailure;
        if (isMove && failure.isRoomless) setRoomless(true);
        showToast(isMove ? getFailureText(failure.cause, t(failure.text)) : text, { type: 'alarm', duration: 2000 });
      },
    },
  );

  const list =
    state === 'loading' ? (
      <View role="status" style={{ alignItems: 'center' }}>
        <CupertinoActivityIndicator />
      </View>
    ) : state === 'failed' ? (
      <View role="alert" style={{ gap: 12 }}>
        <Text tone="secondary" textAlign="center">
          {getFailureText(error, t('房间列表加载失败'))}
        </Text>
        <Button kind="secondary" icon="refresh" label={t('重试')} onPress={() => void refresh()} />
      </View>
    ) : rooms.length === 0 ? (
      <Text tone="secondary" textAlign="center">
        {t('暂无房间')}
      </Text>
    ) : (
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 8 }}>
        {rooms.map(({ roomId, roomName }) => (
          <Chip key={roomId} label={roomName} selected={roomId === chosenId} disabled={move.isBusy} onPress={() => setChosenId(roomId)} />
        ))}
      </View>
    );

  return (
    <>
      <DialogTitle>{t('配置房间')}</DialogTitle>
      <ScrollView style={{ flexGrow: 0, maxHeight: 280 }}>{list}</ScrollView>
      <ChoiceButtons
        label={t('确认')}
        disabled={!site || !device || !chosen || chosen.roomId === from}
        busy={move.isBusy}
        onPress={() => chosen && void move.run(chosen)}
        cancelLabel={t('取消')}
        onCancel={onRequestClose}
      />
    </>
  );
}
