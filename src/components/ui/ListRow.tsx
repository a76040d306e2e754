import type { ReactNode } from 'react';
import { Pressable, View } from 'react-native';
import { Icon, type IconName } from './Icon';
import { Text } from './Text';

type Props = {
  title: string;
  /** A second line below the title. */
  note?: string;
  /** The present value, at the row's end. */
  value?: string | null;
  icon?: IconName;
  iconColor?: string;
  /** In place of value and chevron, such as a switch. */
  right?: ReactNode;
  onPress?: () => void;
  danger?: boolean;
  disabled?: boolean;
};

/** One line of a section: what it is, what it says now, and where it leads. */
export function ListRow({ title, note, value, icon, iconColor = '#8FB8E8', right, onPress, danger = false, disabled = false }: Props) {
  const content = (
    <>
      {icon && <Icon name={icon} size={22} color={danger ? '#FF6961' : iconColor} />}
      <View style={value && !right ? { maxWidth: '50%' } : { flex: 1 }}>
        <Text textAlign="left" color={danger ? '#FF6961' : '$label'}>
          {title}
        </Text>
        {note ? (
          <Text kind="caption" tone="secondary" textAlign="left">
            {note}
          </Text>
        ) : null}
      </View>
      {right ?? (
        <>
          {value ? (
            <Text kind="label" tone="secondary" numberOfLines={1} flex={1} textAlign="right">
              {value}
            </Text>
          ) : null}
          {onPress && <Icon name="chevron-right" size={20} color="rgba(235,235,245,0.4)" />}
        </>
      )}
    </>
  );
  const layout = { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingVertical: 8 } as const;
  if (!onPress) return <View style={layout}>{content}</View>;
  return (
    <Pressable
      role="button"
      aria-label={[title, value].filter(Boolean).join(', ')}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [layout, { opacity: disabled ? 0.45 : 1 }, pressed && { backgroundColor: 'rgba(255,255,255,0.06)' }]}
    >
      {content}
    </Pressable>
  );
}
