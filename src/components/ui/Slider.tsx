import { useId, useRef, useState } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';
import { colors } from '@/lib/colors';
import { getAdjustableProps } from './adjustable';
import { getValueAt, snapValue, type SliderRange } from './inside/sliderRules';

/** Between the slider's edges and the ends of its track: half a thumb. What stands at a value's place keeps the same distance. */
const SLIDER_INSET = 12;
const TRACK_HEIGHT = 6;
/** A finger that lands this close to the thumb's middle takes the thumb itself. */
const GRIP = 22;

type Props = Partial<SliderRange> & {
  /** What is set here: its name for the accessibility services. */
  label: string;
  value: number;
  /** How the value is read out, with its unit. */
  valueText?: (value: number) => string;
  /** A drag begins: with the present value when it took the thumb, else with the touched one. */
  onStart?: (value: number) => void;
  /** Each new value while the finger moves, and each one that a key or a screen reader chooses. */
  onChange?: (value: number) => void;
  /** The value on which the finger, the key or the screen reader let go. */
  onCommit?: (value: number) => void;
  /** The system took the touch away; the value is the caller's again. */
  onCancel?: () => void;
  disabled?: boolean;
  onDisabledPress?: () => void;
  /** The track's colours from left to right, in place of a filled part and an empty one. */
  trackColors?: readonly string[];
  thumbColor?: string;
  style?: StyleProp<ViewStyle>;
};

/** Sets a value by sliding. Whoever scrolls the page with a finger on it changes nothing. */
export function Slider({
  label,
  value,
  min = 0,
  max = 100,
  step = 1,
  valueText = String,
  onStart,
  onChange,
  onCommit,
  onCancel,
  disabled = false,
  onDisabledPress,
  trackColors,
  thumbColor = colors.text,
  style,
}: Props) {
  const range = { min, max, step };
  const [width, setWidth] = useState(0);
  /** What the running drag shows, whether or not the caller follows it. */
  const [dragged, setDragged] = useState<number | null>(null);
  const latest = useRef(value);
  /** Where the finger landed, and how far from it the thumb's middle stays. */
  const touched = useRef(0);
  const grip = useRef(0);
  const isKeyed = useRef(false);

  const shown = dragged ?? snapValue(value, range);
  const share = max > min ? (shown - min) / (max - min) : 0;
  const trackWidth = Math.max(0, width - 2 * SLIDER_INSET);
  const at = (x: number) => getValueAt(x - SLIDER_INSET, trackWidth, range);

  const change = (next: number) => {
    if (next === latest.current) return;
    latest.current = next;
    onChange?.(next);
  };
  const drag = (next: number) => {
    setDragged(next);
    change(next);
  };

  const pan = Gesture.Pan()
    .enabled(!disabled)
    .activeOffsetX([-4, 4])
    .failOffsetY([-12, 12])
    .runOnJS(true)
    .onBegin(({ x }) => {
      touched.current = x;
    })
    .onStart(() => {
      const thumb = SLIDER_INSET + share * trackWidth;
      const isOnThumb = Math.abs(touched.current - thumb) <= GRIP;
      grip.current = isOnThumb ? thumb - touched.current : 0;
      latest.current = value;
      const first = isOnThumb ? shown : at(touched.current);
      onStart?.(first);
      drag(first);
    })
    .onUpdate(({ x }) => drag(at(x + grip.current)))
    .onEnd((_event, isReleased) => {
      setDragged(null);
      if (isReleased) onCommit?.(latest.current);
      else onCancel?.();
    });
  const tap = Gesture.Tap()
    .enabled(!disabled || onDisabledPress !== undefined)
    .runOnJS(true)
    .onEnd(({ x }) => {
      if (disabled) return onDisabledPress?.();
      latest.current = value;
      const next = at(x);
      onStart?.(next);
      change(next);
      onCommit?.(next);
    });

  const adjustable = getAdjustableProps({
    label,
    now: shown,
    min,
    max,
    text: valueText(shown),
    isDisabled: disabled,
    bigStep: Math.max(1, Math.round((max - min) / step / 20)),
    onStep: (steps) => {
      const next = snapValue(shown + steps * step, range);
      isKeyed.current ||= next !== shown;
      latest.current = value;
      change(next);
    },
    onSettle: () => {
      if (isKeyed.current) onCommit?.(latest.current);
      isKeyed.current = false;
    },
  });

  return (
    <GestureDetector gesture={Gesture.Race(pan, tap)} touchAction="pan-y">
      <View
        {...adjustable}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        style={[{ height: 44, justifyContent: 'center', paddingHorizontal: SLIDER_INSET, opacity: disabled ? 0.45 : 1 }, style]}
      >
        <View style={[styles.track, !trackColors && { backgroundColor: colors.raised }]}>
          {trackColors ? <Ramp ramp={trackColors} /> : <View style={{ height: TRACK_HEIGHT, width: `${share * 100}%`, backgroundColor: colors.accent }} />}
        </View>
        <View pointerEvents="none" style={styles.thumbs}>
          <View style={[styles.thumb, { left: `${share * 100}%`, backgroundColor: thumbColor }]} />
        </View>
      </View>
    </GestureDetector>
  );
}

function Ramp({ ramp }: { ramp: readonly string[] }) {
  const id = useId();
  return (
    <Svg width="100%" height={TRACK_HEIGHT} preserveAspectRatio="none">
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2="1" y2="0">
          {ramp.map((color, index) => (
            <Stop key={index} offset={index / Math.max(1, ramp.length - 1)} stopColor={color} />
          ))}
        </LinearGradient>
      </Defs>
      <Rect width="100%" height={TRACK_HEIGHT} fill={`url(#${id})`} />
    </Svg>
  );
}

const styles = StyleSheet.create({
  track: { height: TRACK_HEIGHT, borderRadius: TRACK_HEIGHT / 2, overflow: 'hidden' },
  thumbs: { position: 'absolute', left: SLIDER_INSET, right: SLIDER_INSET, top: 0, bottom: 0, justifyContent: 'center' },
  thumb: {
    position: 'absolute',
    width: 2 * SLIDER_INSET,
    height: 2 * SLIDER_INSET,
    marginLeft: -SLIDER_INSET,
    borderRadius: SLIDER_INSET,
    borderWidth: 2,
    borderColor: '#FFFFFF',
    boxShadow: '0 1px 4px rgba(0,0,0,0.4)',
  },
});
