import type { ReactNode } from 'react';
import { KeyboardAvoidingView, Modal, Pressable, StyleSheet, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { FadeInUp } from 'react-native-reanimated';

type Props = {
  open: boolean;
  children: ReactNode;
  /** Asked to close, by the back key or a press on the dimmed area. The caller decides. */
  onRequestClose?: () => void;
  dismissOnOverlayPress?: boolean;
  contentStyle?: StyleProp<ViewStyle>;
};

/** A centred dialog over the dimmed screen; the frame of every dialog. */
export function AppModal({ open, children, onRequestClose, dismissOnOverlayPress = true, contentStyle }: Props) {
  return (
    <Modal visible={open} transparent animationType="fade" statusBarTranslucent onRequestClose={onRequestClose}>
      <KeyboardAvoidingView behavior="padding" style={styles.layer}>
        <Pressable
          aria-hidden
          tabIndex={-1}
          style={[StyleSheet.absoluteFill, styles.overlay]}
          onPress={dismissOnOverlayPress ? onRequestClose : undefined}
        />
        <Animated.View entering={FadeInUp.duration(180)} role="dialog" aria-modal style={[styles.content, contentStyle]}>
          {children}
        </Animated.View>
      </KeyboardAvoidingView>
    </Modal>
  );
}

const styles = StyleSheet.create({
  layer: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  overlay: { backgroundColor: 'rgba(0,0,0,0.64)' },
  content: { width: '90%', maxWidth: 400, borderRadius: 16, padding: 20, backgroundColor: '#1b2430' },
});
