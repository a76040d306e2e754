import { memo, useEffect, useRef, useState, type ReactNode } from 'react';
import { Modal, Pressable, StyleSheet, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { colors } from '@/lib/colors';
import { onStartupSplashFinished } from '@/stores/startupSplash';
import { ShownToast } from './ShownToast';
import { useJustOpened } from './inside/useJustOpened';
import { findFocus, nameDialog, returnFocus } from './inside/dialogs';
import { useCloser, useIsTopModal } from './modalStack';
import { TouchShield } from './inside/TouchShield';

const FADE_MS = 200;
/** A closing window keeps its touches a little longer than it is seen: the second tap of a double tap must not meet the page below. */
const LINGER_MS = 300;

type Props = {
  open: boolean;
  children: ReactNode;
  /** Its name for the accessibility services; else its heading names it. */
  label?: string;
  /** Asked to close, by the back key or a press beside the content. The caller decides. */
  onRequestClose?: () => void;
  /** Its window has come onto the screen. */
  onShown?: () => void;
  dismissOnOverlayPress?: boolean;
  overlayColor?: string;
};

/** The start-up animation lies above everything else: what would open meanwhile waits for its end. */
function useStartUpOver(open: boolean): boolean {
  const [isOver, setOver] = useState(false);
  useEffect(() => (open ? onStartupSplashFinished(() => setOver(true)) : undefined), [open]);
  return isOver;
}

/** The window above the whole screen in which dialogs, menus and side panels stand. */
export function ModalLayer({ open: isWanted, ...props }: Props) {
  const isStartUpOver = useStartUpOver(isWanted);
  const open = isWanted && isStartUpOver;
  const [isGone, setGone] = useState(!open);
  if (open && isGone) setGone(false);
  useEffect(() => {
    if (open || isGone) return undefined;
    const timer = setTimeout(() => setGone(true), LINGER_MS);
    return () => clearTimeout(timer);
  }, [open, isGone]);
  return open || !isGone ? <Layer open={open} {...props} /> : null;
}

/** Keeps the last words of a dialog while it fades away: its subject is often gone by then. */
const Kept = memo(
  ({ children }: { open: boolean; children: ReactNode }) => children,
  (_previous, next) => !next.open,
);

function Layer({ open, children, label, onRequestClose, onShown, dismissOnOverlayPress = true, overlayColor = colors.scrim }: Props) {
  const isTop = useIsTopModal(open);
  const content = useRef<View>(null);
  const shown = useSharedValue(0);
  useEffect(() => {
    shown.value = withTiming(open ? 1 : 0, { duration: FADE_MS });
  }, [open, shown]);
  const fade = useAnimatedStyle(() => ({ opacity: shown.value }));
  const isNew = useJustOpened(open);
  const [focusBefore] = useState(findFocus);
  useEffect(() => () => returnFocus(focusBefore, null), [focusBefore]);
  const requestClose = open ? onRequestClose : undefined;
  useCloser(requestClose);
  return (
    <Modal
      visible
      transparent
      animationType="none"
      statusBarTranslucent
      navigationBarTranslucent
      aria-label={label}
      onShow={() => {
        nameDialog(content.current);
        onShown?.();
      }}
      onRequestClose={requestClose}
    >
      <GestureHandlerRootView style={styles.layer}>
        {/* Browsers give the focus to the first view that can have it: here Enter presses nothing. */}
        <View tabIndex={-1} style={{ outlineWidth: 0, outlineStyle: 'solid' }} />
        <Animated.View ref={content} style={[styles.layer, fade]}>
          <Pressable
            aria-hidden
            tabIndex={-1}
            style={[StyleSheet.absoluteFill, { backgroundColor: overlayColor }]}
            onPress={dismissOnOverlayPress ? requestClose : undefined}
          />
          <Kept open={open}>{children}</Kept>
        </Animated.View>
        {(!open || isNew) && <TouchShield />}
        {isTop && <ShownToast />}
      </GestureHandlerRootView>
    </Modal>
  );
}

const styles = StyleSheet.create({ layer: { flex: 1 } });
