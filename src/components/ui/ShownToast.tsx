import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { Gesture, GestureDetector, GestureHandlerRootView } from 'react-native-gesture-handler';
import Animated, { Keyframe, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';
import { colors } from '@/lib/colors';
import { onStartupSplashFinished } from '@/stores/startupSplash';
import { hideToast, startToastTimer, useToastStore, type Toast } from '@/stores/toast';
import { Text } from './Text';
import { resolveToastMode } from './inside/toastMode';

const looks = {
  default: { backgroundColor: colors.menu, borderColor: 'transparent' },
  success: { backgroundColor: 'rgba(53,107,85,0.9)', borderColor: 'rgba(36,201,123,0.32)' },
  warning: { backgroundColor: 'rgba(70,53,30,0.9)', borderColor: 'rgba(255,176,32,0.36)' },
  alarm: { backgroundColor: 'rgba(72,35,35,0.9)', borderColor: 'rgba(255,77,79,0.36)' },
};

/** Below a header and the network notice. */
const DISTANCE_FROM_TOP = 84;
const SWIPE_AWAY = 60;
const MOVE_MS = 100;

const below = { opacity: 0, transform: [{ translateY: 50 }] };
const inPlace = { opacity: 1, transform: [{ translateY: 0 }] };

/** The present toast, wherever it has to be drawn. */
export function ShownToast() {
  const toast = useToastStore((state) => state.toast);
  return toast && <ToastCard key={toast.id} toast={toast} />;
}

function ToastCard({ toast }: { toast: Toast }) {
  const { top } = useSafeAreaInsets();
  useEffect(() => onStartupSplashFinished(startToastTimer), []);
  const offset = useSharedValue(0);
  const swipe = Gesture.Pan()
    .activeOffsetX([-10, 10])
    .onUpdate(({ translationX }) => {
      offset.value = translationX;
    })
    .onEnd(({ translationX }) => {
      if (Math.abs(translationX) > SWIPE_AWAY) scheduleOnRN(hideToast);
      else offset.value = withTiming(0);
    });
  const moved = useAnimatedStyle(() => ({ transform: [{ translateX: offset.value }] }));
  const [first, second] = [toast.title, toast.message].filter(Boolean);

  return (
    // Toasts lie outside the navigator's gesture root.
    <GestureHandlerRootView pointerEvents="box-none" style={[styles.line, { top: top + DISTANCE_FROM_TOP }]}>
      <Animated.View
        entering={new Keyframe({ from: below, to: inPlace }).duration(MOVE_MS)}
        exiting={new Keyframe({ from: inPlace, to: below }).duration(MOVE_MS)}
      >
        <GestureDetector gesture={swipe}>
          <Animated.View role="status" aria-live="polite" style={[styles.card, looks[resolveToastMode(toast)], moved]}>
            <Text kind="label" strong textAlign="center">
              {first ?? ''}
            </Text>
            {second ? (
              <Text kind="label" tone="secondary" textAlign="center">
                {second}
              </Text>
            ) : null}
          </Animated.View>
        </GestureDetector>
      </Animated.View>
    </GestureHandlerRootView>
  );
}

const styles = StyleSheet.create({
  line: { position: 'absolute', left: 16, right: 16, alignItems: 'center', zIndex: 900 },
  card: { maxWidth: 480, minWidth: 160, paddingHorizontal: 20, paddingVertical: 12, borderRadius: 16, borderWidth: 1 },
});
