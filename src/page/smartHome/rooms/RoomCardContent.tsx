/*
 * Draws the inside of a room's row: handle, icon, name and the two buttons for editing and
 * deleting. It holds no state and changes no order itself; steps and presses go to the callbacks,
 * and the row around it does the dragging. Only the handle gets the adjustable props, so the
 * buttons beside it remain controls of their own.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { getAdjustableProps } from '@/components/ui/adjustable';
import { CardSvg } from '@/components/ui/CardSvg';
import { Icon, toIconName } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { toText } from '@/lib/text';
import type { Room } from '@/queries/rooms';

const GREY = '#747b87';
const DELETE = '#ff4d4f';

type Props = {
  room: Room;
  /**
   * Only colours the handle here; the lift and the movement belong to the surrounding row.
   */
  dragging: boolean;
  /**
   * Counts from 0, and is turned into a place counted from 1 for the reader below.
   */
  index: number;
  count: number;
  /**
   * Gets a signed number of places, which the page adds to the index: a negative one moves the
   * room up. The page also keeps the result within the list.
   */
  onStep: (steps: number) => void;
  onEdit: (room: Room) => void;
  onDelete: (room: Room) => void;
};

/** The face of a room's row. Its handle moves the room for those who can't drag it, too. */
export function RoomCardContent({ room, dragging, index, count, onStep, onEdit, onDelete }: Props) {
  const { t } = useTranslation('smartHome');
  const name = toText(room.roomName);
  // The handle reports its place as an adjustable value. The second of five rooms has index 1, so
  // it reads now 2, min 1, max 5 and the text "2/5".
  const place = getAdjustableProps({ label: name, now: index + 1, min: 1, max: count, text: `${index + 1}/${count}`, onStep, isWheel: true });
  return (
    <View style={{ flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 14 }}>
      <CardSvg fillOpacity={0} />
      <View {...place}>
        <Icon name="drag-horizontal-variant" size={22} color={dragging ? colors.highlight : GREY} />
      </View>
      <View style={{ width: 34, height: 34, borderRadius: 10, alignItems: 'center', justifyContent: 'center', backgroundColor: colors.pressed }}>
        <Icon name={toIconName(room.icon, 'home-outline')} size={20} />
      </View>
      <Text strong numberOfLines={1} flex={1}>
        {name}
      </Text>
      <View style={{ flexDirection: 'row', gap: 22 }}>
        <IconButton icon="pencil-outline" size={22} color={colors.highlight} label={`${t('编辑房间')} ${name}`} onPress={() => onEdit(room)} />
        <IconButton icon="trash-can-outline" size={22} color={DELETE} label={`${t('删除房间')} ${name}`} onPress={() => onDelete(room)} />
      </View>
    </View>
  );
}
