import { colors } from './colors';
import { Text } from './Text';
import { Touchable } from './Touchable';

type Props = { label: string; selected: boolean; onPress: () => void; disabled?: boolean };

/** One of several choices or filters in a row. */
export function Chip({ label, selected, onPress, disabled }: Props) {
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
        justifyContent: 'center',
        alignItems: 'center',
        paddingHorizontal: 14,
        borderRadius: 18,
        borderWidth: 1,
        borderColor: selected ? colors.accent : colors.line,
        backgroundColor: selected ? colors.accent : 'transparent',
      }}
    >
      <Text kind="label" numberOfLines={1} color={selected ? colors.text : '$secondaryLabel'}>
        {label}
      </Text>
    </Touchable>
  );
}
