import { Pressable } from 'react-native';
import { Text } from './Text';

/** A word that opens something; its touch area is larger than it looks. */
export function TextLink({ label, onPress, disabled = false }: { label: string; onPress: () => void; disabled?: boolean }) {
  return (
    <Pressable
      role="link"
      aria-label={label}
      disabled={disabled}
      hitSlop={12}
      onPress={onPress}
      style={({ pressed }) => ({ opacity: disabled ? 0.4 : pressed ? 0.6 : 1 })}
    >
      <Text kind="label" tone="accent">
        {label}
      </Text>
    </Pressable>
  );
}
