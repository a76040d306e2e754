/*
 * Provides the pressable surface of the device cards, which shrinks and dims while held. The
 * hook's style goes on the outer view and its handlers on the touchable inside, so the highlight
 * and the outline move along with the content.
 */
import type { ReactNode } from 'react';
import { type StyleProp, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { DEVICE_V2_SURFACE_BG } from '@/components/devicePage/deviceColors';
import { CardSvg } from '@/components/ui/CardSvg';
import { Touchable } from '@/components/ui/Touchable';
import { CardHighlight } from './CardHighlight';

/** Gives way under the finger. */
function useCardPressFeedback() {
  const scale = useSharedValue(1);
  const opacity = useSharedValue(1);
  // Scale and opacity get the same duration, so they arrive together.
  const move = (toScale: number, toOpacity: number, duration: number) => {
    scale.value = withTiming(toScale, { duration });
    opacity.value = withTiming(toOpacity, { duration });
  };
  return {
    style: useAnimatedStyle(() => ({ opacity: opacity.value, transform: [{ scale: scale.value }] })),
    // A card 200 wide shrinks to 192.
    onPressIn: () => move(0.96, 0.86, 110),
    onPressOut: () => move(1, 1, 140),
  };
}

type Props = { label: string; onPress: () => void; style?: StyleProp<ViewStyle>; children: ReactNode };

export function PressableCard({ label, onPress, style, children }: Props) {
  // The feedback style is listed last, so a caller's style can't override the animated opacity or
  // transform.
  const { style: feedback, ...presses } = useCardPressFeedback();
  return (
    <Animated.View style={[{ borderRadius: 16, overflow: 'hidden', backgroundColor: DEVICE_V2_SURFACE_BG }, style, feedback]}>
      <CardHighlight />
      <Touchable label={label} onPress={onPress} {...presses} style={{ flexGrow: 1, justifyContent: 'flex-start' }}>
        {children}
      </Touchable>
      <CardSvg fillOpacity={0} />
    </Animated.View>
  );
}
