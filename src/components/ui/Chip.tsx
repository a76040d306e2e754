import { colors } from '@/lib/colors';
import { Icon, type IconName } from './Icon';
import { Text } from './Text';
import { Touchable } from './Touchable';

type Props = { label: string; selected: boolean; onPress: () => void; disabled?: boolean; icon?: IconName };

/** One of several choices or filters in a row. */
export function Chip({ label, selected, onPress, disabled, icon }: Props) {
  return (
    <Touchable
      aria-pressed={selected}
      label={label}
      disabled={disabled}
      size={{ width: 44, height: 36 }}
      onPress={onPress}
      style={{
        minWidth: 44,
        minHeight: 36,
        flexDirection: 'row',
        gap: 6,
        justifyContent: 'center',
        alignItems: 'center',
        paddingHorizontal: 14,
        borderRadius: 18,
        borderWidth: 1,
        borderColor: selected ? colors.accent : colors.line,
        backgroundColor: selected ? colors.accent : 'transparent',
      }}
    >
      {icon && <Icon name={icon} size={14} color={selected ? colors.text : colors.quiet} />}
      <Text kind="label" numberOfLines={1} color={selected ? colors.text : '$secondaryLabel'}>
        {label}
      </Text>
    </Touchable>
  );
}
