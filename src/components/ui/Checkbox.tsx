import type { ReactNode } from 'react';
import { View } from 'react-native';
import { colors } from '@/lib/colors';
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

const BOX = 20;

export function Checkbox({ checked, onChange, label, disabled, children }: Props) {
  return (
    <View style={{ flexDirection: 'row', alignItems: 'flex-start', flexShrink: 1, gap: 8 }}>
      <Touchable
        role="checkbox"
        aria-checked={checked}
        label={label}
        // Beside a text of several lines, the box stands with the first.
        size={children ? BOX : undefined}
        disabled={disabled}
        onPress={() => onChange(!checked)}
        style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-start', gap: 8 }}
      >
        <View
          style={{
            width: BOX,
            height: BOX,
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
