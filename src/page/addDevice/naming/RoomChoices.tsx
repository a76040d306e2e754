import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Chip } from '@/components/ui/Chip';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Text } from '@/components/ui/Text';
import { TextLink } from '@/components/ui/TextLink';
import type { FormModel, SetFormModel } from '@/models/addDevice/formModel';
import { toText } from '@/lib/text';
import { useRoomChoices } from '@/queries/rooms';

type Props = { siteId: string; formModel: FormModel; setFormModel: SetFormModel };

/** The room of the new device; it may go without one. */
export function RoomChoices({ siteId, formModel: { roomId, roomName }, setFormModel }: Props) {
  const { t } = useTranslation('smartHome');
  const { data: rooms = [], state, refresh } = useRoomChoices(siteId);

  const preset = rooms.find((room) => room.roomId === toText(roomId))?.roomName ?? '';
  useEffect(() => {
    if (preset && !roomName) setFormModel((current) => ({ ...current, roomName: preset }));
  }, [preset, roomName, setFormModel]);

  return (
    <View style={{ gap: 10 }}>
      <Text role="heading" aria-level={2} strong>
        {t('选择房间')}
      </Text>
      {state === 'loading' && siteId !== '' && <CupertinoActivityIndicator />}
      {state === 'failed' && <TextLink label={t('数据获取异常')} onPress={() => void refresh()} />}
      {(state === 'ready' || siteId === '') && rooms.length === 0 && <Text tone="secondary">{t('暂无房间')}</Text>}
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 10 }}>
        {rooms.map((room) => {
          const isChosen = room.roomId === toText(roomId);
          return (
            <Chip
              key={room.roomId}
              label={room.roomName}
              selected={isChosen}
              onPress={() => setFormModel((current) => ({ ...current, ...(isChosen ? { roomId: '', roomName: '' } : room) }))}
            />
          );
        })}
      </View>
    </View>
  );
}
