import { useEffect, type ReactNode } from 'react';
import { KeyboardAvoidingView, StyleSheet, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { colors } from '@/lib/colors';
import { ModalLayer } from './ModalLayer';

type Props = {
  open: boolean;
  children: ReactNode;
  /** Its name for the accessibility services; needed only without a heading. */
  label?: string;
  /** Asked to close, by the back key or a press on the dimmed area. The caller decides. */
  onRequestClose?: () => void;
  dismissOnOverlayPress?: boolean;
  contentStyle?: StyleProp<ViewStyle>;
  overlayColor?: string;
};

/** A centred dialog over the dimmed screen; the frame of every dialog. */
export function AppModal({ open, children, contentStyle, ...layer }: Props) {
  return (
    <ModalLayer open={open} {...layer}>
      <KeyboardAvoidingView behavior="padding" pointerEvents="box-none" style={styles.centred}>
        <Box style={contentStyle}>{children}</Box>
      </KeyboardAvoidingView>
    </ModalLayer>
  );
}

/** Grows into place from slightly above. */
function Box({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) {
  const shown = useSharedValue(0);
  useEffect(() => {
    shown.value = withTiming(1, { duration: 200 });
  }, [shown]);
  const motion = useAnimatedStyle(() => ({ transform: [{ translateY: (shown.value - 1) * 20 }, { scale: 0.9 + shown.value * 0.1 }] }));
  return <Animated.View style={[styles.content, style, motion]}>{children}</Animated.View>;
}

const styles = StyleSheet.create({
  centred: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  content: { width: '90%', maxWidth: 400, maxHeight: '90%', borderRadius: 16, padding: 20, backgroundColor: colors.sheet },
});
