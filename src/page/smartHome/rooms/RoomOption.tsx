/*
 * Shows a room as a radio option with buttons for renaming and deleting beside it. The letters are
 * sized from the longest word in the name, and the parent decides which option is selected.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { FittingText } from '@/components/ui/FittingText';
import { IconButton } from '@/components/ui/IconButton';
import { useLetterScale } from '@/components/ui/letterScale';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { toText } from '@/lib/text';
import type { Room } from '@/queries/rooms';

const EDIT = '#B0D9FE';
const DELETE = '#ff4d4f';

type Props = { room: Room; isSelected: boolean; onSelect: () => void; onEdit: () => void; onDelete: () => void };

/** A room to choose, rename or delete. */
export function RoomOption({ room, isSelected, onSelect, onEdit, onDelete }: Props) {
  const { t } = useTranslation('smartHome');
  const name = toText(room.roomName);
  // With two lines to fill, a long word would rather break than get smaller.
  const longest = Math.max(...name.split(/[\s\u3400-\u9fff]/).map(({ length }) => length));
  // Chinese characters count as breaks, so a purely Chinese name has a longest run of 0 and gets
  // the full 13. Ten letters give 11.7 at a letter scale of 1 and 9 at 1.3; five give 23.4, held
  // to 13.
  const fontSize = Math.min(13, Math.max(9, 117 / longest) / useLetterScale());
  // The radio's negative margin takes back 18 of the gap of 22. The name thus gets more width and
  // ends 4 from the pencil, while the two icons stay 22 apart.
  return (
    <View
      style={{
        width: '47.5%',
        minHeight: 48,
        flexDirection: 'row',
        alignItems: 'center',
        gap: 22,
        paddingRight: 10,
        borderRadius: 12,
        borderWidth: 1,
        borderColor: isSelected ? colors.selected : colors.line,
        backgroundColor: colors.card,
      }}
    >
      <Touchable role="radio" aria-checked={isSelected} label={name} onPress={onSelect} style={{ flex: 1, minWidth: 0, paddingLeft: 10, marginRight: -18 }}>
        <FittingText fontSize={fontSize} minimumFontSize={9} numberOfLines={2} lineHeight={17}>
          {name}
        </FittingText>
      </Touchable>
      <IconButton icon="pencil-outline" size={20} color={EDIT} label={`${t('编辑房间')} ${name}`} onPress={onEdit} />
      <IconButton icon="trash-can-outline" size={20} color={DELETE} label={`${t('删除房间')} ${name}`} onPress={onDelete} />
    </View>
  );
}
