import { memo, useEffect, type ReactNode } from 'react';
import { KeyboardAvoidingView, Modal, Pressable, StyleSheet, type StyleProp, type ViewStyle } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { ShownToast } from '../overlays/ToastCard';
import { useIsTopModal } from './modalStack';

type Props = {
  open: boolean;
  children: ReactNode;
  /** Asked to close, by the back key or a press on the dimmed area. The caller decides. */
  onRequestClose?: () => void;
  dismissOnOverlayPress?: boolean;
  contentStyle?: StyleProp<ViewStyle>;
  overlayColor?: string;
};

/** Keeps the last words of a dialog while it fades away: its subject is often gone by then. */
const Kept = memo(
  ({ children }: { open: boolean; children: ReactNode }) => children,
  (_previous, next) => !next.open,
);

/** Grows into place from slightly above, and leaves downwards. */
function useDialogMotion(open: boolean) {
  const shown = useSharedValue(0);
  useEffect(() => {
    shown.value = withTiming(open ? 1 : 0, { duration: 200 });
  }, [open, shown]);
  return useAnimatedStyle(() => {
    const away = 1 - shown.value;
    return { transform: [{ translateY: away * (open ? -20 : 10) }, { scale: 1 - away * (open ? 0.1 : 0.05) }] };
  });
}

/** A centred dialog over the dimmed screen; the frame of every dialog. */
export function AppModal({ open, children, onRequestClose, dismissOnOverlayPress = true, contentStyle, overlayColor = 'rgba(0,0,0,0.64)' }: Props) {
  const motion = useDialogMotion(open);
  const isTop = useIsTopModal(open);
  return (
    <Modal visible={open} transparent animationType="fade" statusBarTranslucent onRequestClose={onRequestClose}>
      <GestureHandlerRootView style={styles.layer}>
        <KeyboardAvoidingView behavior="padding" style={[styles.layer, styles.centred]}>
          <Pressable
            aria-hidden
            tabIndex={-1}
            style={[StyleSheet.absoluteFill, { backgroundColor: overlayColor }]}
            onPress={dismissOnOverlayPress ? onRequestClose : undefined}
          />
          <Animated.View aria-modal style={[styles.content, contentStyle, motion]}>
            <Kept open={open}>{children}</Kept>
          </Animated.View>
        </KeyboardAvoidingView>
        {isTop && <ShownToast />}
      </GestureHandlerRootView>
    </Modal>
  );
}

const styles = StyleSheet.create({
  layer: { flex: 1 },
  centred: { alignItems: 'center', justifyContent: 'center' },
  content: { width: '90%', maxWidth: 400, maxHeight: '90%', borderRadius: 16, padding: 20, backgroundColor: '#1b2430' },
});
