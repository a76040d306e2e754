import { useEffect, useRef, useState, type ReactElement, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View, type GestureResponderEvent } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useTheme } from '@tamagui/core';
import { colors } from '@/lib/colors';
import { subscribeScreenReader } from '@/platform/screenReader';
import { dropClicks } from './dropClicks';
import { endsOpen, getActionWidths, LABEL_PADDING } from './inside/swipeRowRules';
import { Text } from './Text';
import { Touchable } from './Touchable';

type SwipeRowAction = {
  text: string;
  bg?: string;
  color?: string;
  icon?: ReactElement | (() => ReactElement);
  onPress?: () => void;
};

type Props = {
  children: ReactNode;
  rowId: string;
  /** The list's open row; a list has at most one. */
  openedId: string | null;
  setOpenedId: (rowId: string | null) => void;
  actions?: SwipeRowAction[];
  onDelete?: () => void;
  actionWidth?: number;
  /** Round buttons instead of full-height cells. */
  nativeLike?: boolean;
  /** Whose row it is: its actions are called after it for the accessibility services. */
  name?: string;
};

const ROUND_FILL = '#5b5ce6';
const PUSH_DISTANCE = 10;
const slide = { duration: 180, easing: Easing.inOut(Easing.ease) };

/** Draws the labels where nobody sees them, each on one line, to learn how wide they are. */
function LabelMeter({ labels, onMeasure }: { labels: string[]; onMeasure: (index: number, width: number) => void }) {
  return (
    <View aria-hidden pointerEvents="none" style={{ position: 'absolute', width: 2000, height: 0, opacity: 0, flexDirection: 'row' }}>
      {labels.map((label, index) => (
        <View key={label} style={{ paddingHorizontal: LABEL_PADDING }} onLayout={({ nativeEvent }) => onMeasure(index, nativeEvent.layout.width)}>
          <Text numberOfLines={1}>{label}</Text>
        </View>
      ))}
    </View>
  );
}

/** A row that a swipe to the left moves aside, revealing what can be done with it. */
export function SwipeRow({ children, rowId, openedId, setOpenedId, actions, onDelete, actionWidth = 90, nativeLike = false, name }: Props) {
  const { t } = useTranslation();
  const theme = useTheme();
  const [labelWidths, setLabelWidths] = useState<(number | undefined)[]>([]);
  const shown: SwipeRowAction[] = actions ?? [{ text: t('common.delete'), bg: theme.red10.get(), onPress: onDelete }];
  const widths = actions ? getActionWidths(shown.length, labelWidths, actionWidth, nativeLike) : [actionWidth];
  const revealWidth = widths.reduce((sum, width) => sum + width, 0);

  const offset = useSharedValue(0);
  const isOpen = useSharedValue(false);
  const draggedLeft = useSharedValue(false);

  useEffect(() => {
    if (openedId === rowId || !isOpen.value) return;
    isOpen.value = false;
    offset.value = withTiming(0, slide);
  }, [openedId, rowId, isOpen, offset]);

  const row = useRef<View>(null);
  const isSwiping = useRef(false);
  useEffect(() => dropClicks(row.current, () => isSwiping.current), []);

  const start = () => {
    isSwiping.current = true;
    setOpenedId(rowId);
  };
  /** After the click with which a browser ends a drag. */
  const endSwipe = () => {
    setTimeout(() => {
      isSwiping.current = false;
    });
  };
  const finish = (opened: boolean) => {
    endSwipe();
    if (opened) setOpenedId(rowId);
    else if (openedId === rowId) setOpenedId(null);
  };

  const pan = Gesture.Pan()
    .activeOffsetX([-10, 10])
    .failOffsetY([-10, 10])
    .onStart(() => {
      draggedLeft.value = false;
      scheduleOnRN(start);
    })
    .onUpdate(({ translationX }) => {
      const base = isOpen.value ? -revealWidth : 0;
      offset.value = Math.min(0, Math.max(-revealWidth, base + translationX));
      if (translationX < -5) draggedLeft.value = true;
    })
    .onEnd(({ velocityX }) => {
      isOpen.value = endsOpen(draggedLeft.value, offset.value, velocityX, revealWidth);
      offset.value = withTiming(isOpen.value ? -revealWidth : 0, slide);
      scheduleOnRN(finish, isOpen.value);
    });

  /** The keyboard, too, meets no button that isn't seen. */
  const reveal = () => {
    if (isOpen.value) return;
    isOpen.value = true;
    offset.value = withTiming(-revealWidth, slide);
    setOpenedId(rowId);
  };
  const [hasScreenReader, setScreenReader] = useState(false);
  useEffect(() => subscribeScreenReader(setScreenReader), []);
  const nameOf = (text: string) => (name ? `${text}, ${name}` : text);

  const close = () => {
    isOpen.value = false;
    offset.value = withTiming(0, slide);
    setOpenedId(null);
  };
  const press = (action?: () => void) => () => {
    action?.();
    close();
  };

  /** Who pushes the row back over its buttons doesn't press them. */
  const touchedAt = useRef(0);
  const push = {
    onStartShouldSetResponderCapture({ nativeEvent }: GestureResponderEvent) {
      touchedAt.current = nativeEvent.pageX;
      return false;
    },
    onMoveShouldSetResponderCapture: ({ nativeEvent }: GestureResponderEvent) => Math.abs(nativeEvent.pageX - touchedAt.current) > PUSH_DISTANCE,
    onResponderGrant() {
      isSwiping.current = true;
    },
    onResponderRelease() {
      endSwipe();
      close();
    },
    onResponderTerminate: endSwipe,
  };

  const content = useAnimatedStyle(() => ({ transform: [{ translateX: offset.value }] }));
  const strip = useAnimatedStyle(() => {
    const progress = revealWidth > 0 ? Math.min(1, Math.max(0, -offset.value / revealWidth)) : 0;
    return { opacity: progress, transform: [{ translateX: (1 - progress) * revealWidth }] };
  });

  return (
    <View ref={row} style={{ overflow: 'hidden' }}>
      {actions && !nativeLike && (
        <LabelMeter
          labels={actions.map(({ text }) => text)}
          onMeasure={(index, width) => setLabelWidths((current) => (current[index] === width ? current : Object.assign([...current], { [index]: width })))}
        />
      )}
      <Animated.View
        {...push}
        style={[{ position: 'absolute', top: 0, bottom: 0, right: 0, width: revealWidth, paddingRight: 4, flexDirection: 'row', gap: 1 }, strip]}
      >
        {shown.map(({ text, bg, color = colors.text, icon, onPress }, index) => (
          <View key={text} style={{ width: widths[index], flexShrink: 1, alignItems: 'center', justifyContent: 'center' }}>
            <Touchable
              label={nameOf(text)}
              onFocus={reveal}
              onPress={press(onPress)}
              style={[
                { alignItems: 'center' },
                nativeLike
                  ? { width: 48, height: 48, borderRadius: 24, backgroundColor: bg ?? ROUND_FILL }
                  : { alignSelf: 'stretch', flex: 1, backgroundColor: bg ?? theme.blue10.get() },
              ]}
            >
              {typeof icon === 'function'
                ? icon()
                : (icon ?? (
                    <Text fontSize={nativeLike ? 14 : 16} lineHeight={nativeLike ? 16 : 20} textAlign="center" color={color}>
                      {text}
                    </Text>
                  ))}
            </Touchable>
          </View>
        ))}
      </Animated.View>
      <GestureDetector gesture={pan} touchAction="pan-y">
        <Animated.View style={content}>{children}</Animated.View>
      </GestureDetector>
      {hasScreenReader && shown.length > 0 && (
        // A screen reader takes the swipes for itself.
        <View style={{ flexDirection: 'row', justifyContent: 'flex-end', gap: 16, paddingHorizontal: 16 }}>
          {shown.map(({ text, onPress }) => (
            <Touchable key={text} label={nameOf(text)} onPress={onPress}>
              <Text kind="label" tone="accent">
                {text}
              </Text>
            </Touchable>
          ))}
        </View>
      )}
    </View>
  );
}
