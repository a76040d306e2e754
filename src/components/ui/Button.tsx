import { Pressable, type StyleProp, type ViewStyle } from 'react-native';
import { useTheme } from '@tamagui/core';
import { CupertinoActivityIndicator } from './CupertinoActivityIndicator';
import { Icon, type IconName } from './Icon';
import { Text } from './Text';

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

export function Button({ label, onPress, kind = 'primary', icon, disabled = false, busy = false, style }: Props) {
  const theme = useTheme();
  const fills = {
    primary: theme.systemBlue.get(),
    secondary: theme.quaternaryLabel.get(),
    outline: 'transparent',
    danger: theme.systemRed.get(),
    plain: 'transparent',
  };
  const isActive = !disabled && !busy;
  const color = kind === 'plain' ? theme.systemBlue.get() : '#FFFFFF';
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-disabled={!isActive}
      aria-busy={busy}
      disabled={!isActive}
      onPress={onPress}
      style={({ pressed }) => [
        {
          minHeight: 48,
          paddingHorizontal: 16,
          borderRadius: 12,
          flexDirection: 'row',
          alignItems: 'center',
          justifyContent: 'center',
          gap: 8,
          borderWidth: kind === 'outline' ? 1 : 0,
          borderColor: theme.separator.get(),
          backgroundColor: disabled && kind !== 'plain' ? theme.engineerUncompletedBg.get() : fills[kind],
          opacity: pressed ? 0.7 : disabled && kind === 'plain' ? 0.4 : 1,
        },
        style,
      ]}
    >
      {busy ? <CupertinoActivityIndicator color={color} /> : icon && <Icon name={icon} size={20} color={color} />}
      <Text strong color={disabled ? '$secondaryLabel' : color} numberOfLines={1}>
        {label}
      </Text>
    </Pressable>
  );
}
