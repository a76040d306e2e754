import { View } from 'react-native';
import { useTheme } from '@tamagui/core';
import { colors } from '@/lib/colors';
import { CupertinoActivityIndicator } from './CupertinoActivityIndicator';
import { FieldLabel } from './FieldLabel';
import { Icon } from './Icon';
import { Text } from './Text';
import { Touchable } from './Touchable';

type Props = {
  label: string;
  required?: boolean;
  value: string;
  placeholder: string;
  onPress: () => void;
  /** The choices are still loading. */
  busy?: boolean;
};

/** A form field whose value is picked from a list. */
export function SelectField({ label, required, value, placeholder, onPress, busy = false }: Props) {
  const theme = useTheme();
  return (
    <View style={{ gap: 6 }}>
      <FieldLabel text={label} required={required} />
      <Touchable
        label={`${label}, ${value || placeholder}`}
        busy={busy}
        onPress={onPress}
        style={{
          minHeight: 48,
          paddingVertical: 2,
          flexDirection: 'row',
          alignItems: 'center',
          gap: 2,
          paddingLeft: 14,
          paddingRight: 8,
          borderRadius: 12,
          borderWidth: 1,
          borderColor: theme.borderColor.get(),
          backgroundColor: theme.background.get(),
        }}
      >
        <Text flex={1} numberOfLines={2} lineHeight={20} color={value ? '$label' : '$placeholderText'}>
          {value || placeholder}
        </Text>
        {busy ? <CupertinoActivityIndicator /> : <Icon name="chevron-down" size={18} color={colors.textQuiet} />}
      </Touchable>
    </View>
  );
}
