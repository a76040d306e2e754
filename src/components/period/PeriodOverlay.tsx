/*
 * Puts its children and an optional footer into one of two containers, chosen by `placement`. The
 * caller keeps the open state: both containers pass a request to close on to onClose, and the
 * caller then has to set `open` to false.
 */
import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors } from '@/lib/colors';
import { AppSheet } from '../ui/AppSheet';
import { ModalLayer } from '../ui/ModalLayer';

type Props = {
  open: boolean;
  /** Its name for the accessibility services. */
  label: string;
  placement: 'bottom' | 'right';
  onClose: () => void;
  footer?: ReactNode;
  children: ReactNode;
};

/** A sheet at the bottom edge, or a panel at the right one for pages that lie on their side. */
export function PeriodOverlay({ open, label, placement, onClose, footer, children }: Props) {
  const window = useWindowDimensions();
  const insets = useSafeAreaInsets();
  if (placement === 'bottom') {
    // The sheet reports its new state in both directions; only closing is passed on.
    return (
      <AppSheet open={open} label={label} disableDrag onOpenChange={(isOpen) => !isOpen && onClose()}>
        <AppSheet.Frame style={{ paddingTop: 0, gap: 12 }}>
          {children}
          {footer}
        </AppSheet.Frame>
      </AppSheet>
    );
  }
  // Six tenths of the window, at most 420: 600 gives 360, 800 gives 420 instead of 480. The right
  // inset is added to width and padding alike, so it takes no room from the content.
  const width = Math.min(420, Math.round(window.width * 0.6));
  return (
    <ModalLayer open={open} label={label} onRequestClose={onClose}>
      <View style={[styles.panel, { width: width + insets.right, paddingRight: 12 + insets.right, paddingBottom: Math.max(8, insets.bottom) }]}>
        <View style={{ flex: 1 }}>{children}</View>
        {footer}
      </View>
    </ModalLayer>
  );
}

const styles = StyleSheet.create({
  panel: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    padding: 12,
    paddingTop: 4,
    gap: 4,
    borderTopLeftRadius: 16,
    borderBottomLeftRadius: 16,
    backgroundColor: colors.sheet,
  },
});
