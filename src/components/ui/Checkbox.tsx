import type { ReactNode } from 'react';
import { View } from 'react-native';
import { colors } from './colors';
import { Icon } from './Icon';
import { Text } from './Text';
import { Touchable } from './Touchable';

type Props = {
  checked: boolean;
  onChange: (checked: boolean) => void;
  label: string;
  disabled?: boolean;
  /** Shown beside the box instead of the label, such as a text with links. */
  children?: ReactNode;
};

export function Checkbox({ checked, onChange, label, disabled, children }: Props) {
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', flexShrink: 1 }}>
      <Touchable
        role="checkbox"
        aria-checked={checked}
        label={label}
        disabled={disabled}
        onPress={() => onChange(!checked)}
        style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-start', gap: 8 }}
      >
        <View
          style={{
            width: 20,
            height: 20,
            borderRadius: 6,
            borderWidth: 1.5,
            alignItems: 'center',
            justifyContent: 'center',
            borderColor: checked ? colors.accent : colors.textQuiet,
            backgroundColor: checked ? colors.accent : 'transparent',
          }}
        >
          {checked && <Icon name="check" size={16} />}
        </View>
        {!children && <Text kind="label">{label}</Text>}
      </Touchable>
      {children}
    </View>
  );
}
