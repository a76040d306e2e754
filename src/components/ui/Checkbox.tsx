import type { ReactNode } from 'react';
import { Pressable, View } from 'react-native';
import { useTheme } from '@tamagui/core';
import { Icon } from './Icon';
import { Text } from './Text';

type Props = {
  checked: boolean;
  onChange: (checked: boolean) => void;
  label: string;
  disabled?: boolean;
  /** Shown beside the box instead of the label, such as a text with links. */
  children?: ReactNode;
};

export function Checkbox({ checked, onChange, label, disabled = false, children }: Props) {
  const theme = useTheme();
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', flexShrink: 1, opacity: disabled ? 0.45 : 1 }}>
      <Pressable
        role="checkbox"
        aria-checked={checked}
        aria-disabled={disabled}
        aria-label={label}
        disabled={disabled}
        onPress={() => onChange(!checked)}
        style={({ pressed }) => ({ minHeight: 44, minWidth: 36, flexDirection: 'row', alignItems: 'center', gap: 8, opacity: pressed ? 0.6 : 1 })}
      >
        <View
          style={{
            width: 20,
            height: 20,
            borderRadius: 6,
            borderWidth: 1.5,
            alignItems: 'center',
            justifyContent: 'center',
            borderColor: checked ? theme.systemBlue.get() : theme.secondaryLabel.get(),
            backgroundColor: checked ? theme.systemBlue.get() : 'transparent',
          }}
        >
          {checked && <Icon name="check" size={16} />}
        </View>
        {!children && <Text kind="label">{label}</Text>}
      </Pressable>
      {children}
    </View>
  );
}
