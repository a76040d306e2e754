import type { ReactNode } from 'react';
import { View } from 'react-native';
import { colors } from '@/lib/colors';
import { Icon, type IconName } from './Icon';
import { SwitchLook } from './Switch';
import { Text } from './Text';
import { Touchable } from './Touchable';

type Props = {
  title: string;
  /** A second line below the title. */
  note?: string;
  /** The present value, at the row's end. */
  value?: string | null;
  icon?: IconName;
  iconColor?: string;
  /** In place of value and chevron. */
  right?: ReactNode;
  /** A switch at the row's end; a tap anywhere on the row turns it. */
  toggle?: { value: boolean; onChange: (value: boolean) => void };
  onPress?: () => void;
  danger?: boolean;
  disabled?: boolean;
};

const layout = {
  minHeight: 52,
  flexDirection: 'row',
  alignItems: 'center',
  justifyContent: 'flex-start',
  gap: 12,
  paddingHorizontal: 16,
  paddingVertical: 8,
} as const;

/** One line of a section: what it is, what it says now, and where it leads. */
export function ListRow({ title, note, value, icon, iconColor = colors.pictogram, right, toggle, onPress, danger = false, disabled }: Props) {
  const end = toggle ? <SwitchLook value={toggle.value} /> : right;
  const content = (
    <>
      {icon && <Icon name={icon} size={22} color={danger ? colors.remove : iconColor} />}
      <View style={value && !end ? { maxWidth: '50%' } : { flex: 1 }}>
        <Text textAlign="left" color={danger ? colors.remove : '$label'}>
          {title}
        </Text>
        {note ? (
          <Text kind="caption" tone="secondary" textAlign="left">
            {note}
          </Text>
        ) : null}
      </View>
      {end ?? (
        <>
          {value ? (
            <Text kind="label" tone="secondary" numberOfLines={1} flex={1} textAlign="right">
              {value}
            </Text>
          ) : null}
          {onPress && <Icon name="chevron-right" size={20} color={colors.textFaint} />}
        </>
      )}
    </>
  );
  if (toggle) {
    return (
      <Touchable role="switch" aria-checked={toggle.value} disabled={disabled} onPress={() => toggle.onChange(!toggle.value)} style={layout}>
        {content}
      </Touchable>
    );
  }
  if (!onPress) return <View style={layout}>{content}</View>;
  return (
    <Touchable disabled={disabled} onPress={onPress} style={layout}>
      {content}
    </Touchable>
  );
}
