import type { ReactNode } from 'react';
import { Pressable, View, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { DEVICE_V2_SURFACE_BG } from '@/components/devicePage/deviceColors';
import { CARD_RADIUS, CardSvg } from '@/components/ui/CardSvg';
import { useLetterScale } from '@/components/ui/letterScale';
import { useOwnTap } from '@/hooks/useOwnTap';
import { SMART_HOME_DEVICE_CARD_LAYOUT } from './deviceCardLayout';

const LONG_PRESS_MS = 350;

type FrameProps = {
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
  innerStyle?: StyleProp<ViewStyle>;
  cornerRadius?: number;
  /** "cardSvg" is glass over whatever lies behind the card; the others are the dark ground of the device cards. */
  background?: 'figma' | 'cardSvg' | 'image';
};

const getGround = (background: FrameProps['background']) => (background === 'cardSvg' ? 'transparent' : DEVICE_V2_SURFACE_BG);

/** A card of the smart-home pages that only holds its content. `fillOpacity` is that of the glass. */
export const DeviceCardChrome = ({
  children,
  style,
  innerStyle,
  cornerRadius = CARD_RADIUS,
  background,
  fillOpacity = 0.01,
}: FrameProps & { fillOpacity?: number }) => (
  <View style={[{ width: '100%', borderRadius: cornerRadius, overflow: 'hidden', backgroundColor: getGround(background) }, style]}>
    <CardSvg rx={cornerRadius} fillOpacity={background === 'cardSvg' ? fillOpacity : 0} />
    <View style={[{ padding: 16 }, innerStyle]}>{children}</View>
  </View>
);

type Props = FrameProps & {
  /** Names the card where its texts don't. */
  label?: string;
  onPress?: () => void;
  onLongPress?: () => void;
  height?: number;
  /** Makes the card a choice, ticked or not. */
  checked?: boolean;
  /** Controls in the upper right corner; a press on them is none on the card. */
  corner?: ReactNode;
};

/** The part of a card's height that its letters take. */
const LETTERS_HEIGHT = 2 * SMART_HOME_DEVICE_CARD_LAYOUT.titleLineHeight + SMART_HOME_DEVICE_CARD_LAYOUT.summaryLineHeight;

/** A card to press, two to a row. It gives way under the finger. */
export function CardWrapper({
  label,
  onPress,
  onLongPress,
  height = SMART_HOME_DEVICE_CARD_LAYOUT.height,
  cornerRadius = CARD_RADIUS,
  background,
  checked,
  corner,
  style,
  innerStyle,
  children,
}: Props) {
  const pressed = useSharedValue(0);
  const letterScale = useLetterScale();
  const press = useOwnTap(label, onPress);
  const feedback = useAnimatedStyle(() => ({ opacity: 1 - 0.14 * pressed.value, transform: [{ scale: 1 - 0.04 * pressed.value }] }));
  const choice = checked === undefined ? { role: 'button' as const } : { role: 'checkbox' as const, 'aria-checked': checked };
  return (
    <Animated.View
      style={[
        {
          width: SMART_HOME_DEVICE_CARD_LAYOUT.width,
          height: height + LETTERS_HEIGHT * (letterScale - 1),
          borderRadius: cornerRadius,
          overflow: 'hidden',
          backgroundColor: getGround(background),
        },
        style,
        feedback,
      ]}
    >
      <CardSvg rx={cornerRadius} fillOpacity={0} />
      <Pressable
        {...choice}
        aria-label={label}
        onPress={press}
        onLongPress={onLongPress && (() => onLongPress())}
        delayLongPress={LONG_PRESS_MS}
        onPressIn={() => void (pressed.value = withTiming(1, { duration: 110 }))}
        onPressOut={() => void (pressed.value = withTiming(0, { duration: 140 }))}
        style={[{ flex: 1, paddingHorizontal: 10, paddingTop: 10, paddingBottom: 20 }, innerStyle]}
      >
        {children}
      </Pressable>
      {corner}
    </Animated.View>
  );
}
