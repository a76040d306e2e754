import type { StyleProp, ViewStyle } from 'react-native';
import { colors } from '@/lib/colors';
import { CupertinoActivityIndicator } from './CupertinoActivityIndicator';
import { Icon, type IconName } from './Icon';
import { Text } from './Text';
import { Touchable } from './Touchable';

type Props = {
  label: string;
  onPress: () => void;
  kind?: 'primary' | 'secondary' | 'outline' | 'danger' | 'plain';
  icon?: IconName;
  disabled?: boolean;
  /** Work that the press began is still running. */
  busy?: boolean;
  style?: StyleProp<ViewStyle>;
};

const fills = { primary: colors.accent, secondary: colors.raised, outline: 'transparent', danger: colors.bad, plain: 'transparent' };

export function Button({ label, onPress, kind = 'primary', icon, disabled = false, busy = false, style }: Props) {
  const color = kind === 'plain' ? colors.accent : colors.text;
  return (
    <Touchable
      label={label}
      disabled={disabled}
      busy={busy}
      onPress={onPress}
      style={[
        {
          minHeight: 48,
          paddingHorizontal: 16,
          borderRadius: 12,
          flexDirection: 'row',
          alignItems: 'center',
          justifyContent: 'center',
          gap: 8,
          borderWidth: kind === 'outline' ? 1 : 0,
          borderColor: colors.line,
          backgroundColor: fills[kind],
        },
        style,
      ]}
    >
      {busy ? <CupertinoActivityIndicator color={color} /> : icon && <Icon name={icon} size={20} color={color} />}
      <Text strong color={color} textAlign="center" numberOfLines={2} flexShrink={1}>
        {label}
      </Text>
    </Touchable>
  );
}
