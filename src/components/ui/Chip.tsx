import { Pressable } from 'react-native';
import { Text } from './Text';

type Props = { label: string; selected: boolean; onPress: () => void; disabled?: boolean };

/** One of several choices or filters in a row. */
export function Chip({ label, selected, onPress, disabled = false }: Props) {
  return (
    <Pressable
      role="button"
      aria-pressed={selected}
      aria-label={label}
      disabled={disabled}
      hitSlop={4}
      onPress={onPress}
      style={({ pressed }) => ({
        minHeight: 36,
        justifyContent: 'center',
        alignItems: 'center',
        paddingHorizontal: 14,
        borderRadius: 999,
        borderWidth: 1,
        borderColor: selected ? '#0A84FF' : 'rgba(255,255,255,0.18)',
        backgroundColor: selected ? '#0A84FF' : 'transparent',
        opacity: disabled ? 0.45 : pressed ? 0.7 : 1,
      })}
    >
      <Text kind="label" numberOfLines={1} color={selected ? '#FFFFFF' : '$secondaryLabel'}>
        {label}
      </Text>
    </Pressable>
  );
}
