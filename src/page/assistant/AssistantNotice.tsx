/*
 * Draws a centred icon, title and description, with optional buttons beneath. It keeps no state:
 * the caller brings finished texts and the actions.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';

/**
 * Without children the lower block is left out together with its margin.
 */
type Props = { icon: IconName; title: string; description: string; children?: ReactNode };

/** Stands where the assistant would be. */
export function AssistantNotice({ icon, title, description, children }: Props) {
  // The radius of 48 is half the side of 96, which makes the icon's plate a circle.
  return (
    <View role="alert" style={{ flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12, padding: 32 }}>
      <View style={{ width: 96, height: 96, marginBottom: 8, borderRadius: 48, alignItems: 'center', justifyContent: 'center', backgroundColor: colors.card }}>
        <Icon name={icon} size={52} color={colors.pictogram} />
      </View>
      <Text role="heading" aria-level={2} kind="title" textAlign="center">
        {title}
      </Text>
      <Text tone="secondary" textAlign="center">
        {description}
      </Text>
      {children && <View style={{ alignSelf: 'stretch', gap: 8, marginTop: 16 }}>{children}</View>}
    </View>
  );
}
