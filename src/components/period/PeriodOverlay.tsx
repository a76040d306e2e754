import type { ReactNode } from 'react';
import { Modal, Pressable, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, { FadeInDown } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useTheme } from '@tamagui/core';

type Props = { placement: 'bottom' | 'right'; onClose: () => void; footer: ReactNode; children: ReactNode };

/** A sheet at the bottom edge, or a panel at the right one for pages that lie on their side. */
export function PeriodOverlay({ placement, onClose, footer, children }: Props) {
  const theme = useTheme();
  const window = useWindowDimensions();
  const insets = useSafeAreaInsets();
  const isBottom = placement === 'bottom';
  return (
    <Modal visible transparent statusBarTranslucent animationType={isBottom ? 'fade' : 'none'} onRequestClose={onClose}>
      <Pressable aria-hidden tabIndex={-1} onPress={onClose} style={[StyleSheet.absoluteFill, { backgroundColor: '#00000077' }]} />
      <Animated.View
        entering={isBottom ? FadeInDown.duration(180) : undefined}
        role="dialog"
        aria-modal
        style={[
          { position: 'absolute', right: 0, bottom: 0, paddingTop: 12, backgroundColor: theme.menuBg.get() },
          isBottom
            ? {
                left: 0,
                maxHeight: window.height - insets.top - 24,
                borderTopLeftRadius: 18,
                borderTopRightRadius: 18,
                boxShadow: '0 -2px 12px rgba(0,0,0,0.2)',
              }
            : {
                top: 0,
                width: Math.min(420, Math.round(window.width * 0.6)),
                paddingRight: insets.right,
                borderTopLeftRadius: 18,
                borderBottomLeftRadius: 18,
                boxShadow: '-2px 0 12px rgba(0,0,0,0.2)',
              },
        ]}
      >
        <ScrollView style={{ flexGrow: isBottom ? 0 : 1, flexShrink: 1 }} contentContainerStyle={{ paddingHorizontal: 12, paddingBottom: 12 }}>
          {children}
        </ScrollView>
        <View style={{ flexDirection: 'row', justifyContent: 'center', gap: 12, padding: 12, paddingBottom: Math.max(12, insets.bottom) }}>{footer}</View>
      </Animated.View>
    </Modal>
  );
}
