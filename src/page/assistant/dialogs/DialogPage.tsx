/*
 * Stacks a screen-high dialog in one column: a heading block, the caller's content, and a row for
 * the caller's footer. It keeps no state and calls nothing back, so whoever renders it owns all
 * behaviour.
 */
import type { ReactNode } from 'react';
import { KeyboardAvoidingView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PageBackground } from '@/components/ui/PageBackground';
import { Text } from '@/components/ui/Text';

type Props = { title: string; subtitle?: string; children: ReactNode; footer: ReactNode };

/** A dialog that fills the screen. */
export function DialogPage({ title, subtitle, children, footer }: Props) {
  // The bottom padding is the larger of the inset and 16: an inset of 34 stays 34, an inset of 0
  // becomes 16.
  const { top, bottom } = useSafeAreaInsets();
  return (
    <PageBackground style={{ paddingTop: top + 16, paddingBottom: Math.max(bottom, 16) }}>
      <KeyboardAvoidingView behavior="padding" style={{ flex: 1 }}>
        <View style={{ gap: 4, paddingHorizontal: 16, paddingBottom: 12 }}>
          <Text role="heading" aria-level={1} kind="title">
            {title}
          </Text>
          {subtitle && <Text tone="secondary">{subtitle}</Text>}
        </View>
        {children}
        <View style={{ flexDirection: 'row', gap: 12, paddingHorizontal: 16, paddingTop: 12 }}>{footer}</View>
      </KeyboardAvoidingView>
    </PageBackground>
  );
}
