import type { ReactNode } from 'react';
import { KeyboardAvoidingView, RefreshControl, ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors } from '@/lib/colors';
import { AppHeader, type AppHeaderProps } from './AppHeader';
import { PageBackground } from './PageBackground';

type Props = AppHeaderProps & {
  children: ReactNode;
  /** Stays at the bottom edge, above the keyboard: a page's main button. */
  footer?: ReactNode;
  /** False for pages that scroll by themselves, such as long lists. */
  scroll?: boolean;
  onRefresh?: () => void;
  refreshing?: boolean;
};

/** A page: background, header, and content that scrolls and keeps clear of the keyboard. */
export function Screen({ children, footer, scroll = true, onRefresh, refreshing = false, ...header }: Props) {
  const { bottom } = useSafeAreaInsets();
  const edge = Math.max(bottom, 16);
  return (
    <PageBackground>
      <AppHeader {...header} />
      <KeyboardAvoidingView behavior="padding" style={{ flex: 1 }}>
        {scroll ? (
          <ScrollView
            keyboardShouldPersistTaps="handled"
            contentContainerStyle={{ padding: 16, paddingBottom: footer ? 16 : edge + 8, gap: 16 }}
            refreshControl={onRefresh && <RefreshControl refreshing={refreshing} onRefresh={onRefresh} tintColor={colors.text} />}
          >
            {children}
          </ScrollView>
        ) : (
          <View style={{ flex: 1 }}>{children}</View>
        )}
        {footer && <View style={{ gap: 8, paddingHorizontal: 16, paddingTop: 12, paddingBottom: edge }}>{footer}</View>}
      </KeyboardAvoidingView>
    </PageBackground>
  );
}
