/*
 * Draws a back button, a title and an optional slot at the right, below the safe area. A centred
 * title lies in a layer over the whole bar, so the widths of the two ends don't push it aside; a
 * left title takes its place in the row instead.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useBackOnce } from '@/hooks/navigation';
import { BackButton } from '../ui/BackButton';
import { colors } from '../ui/colors';
import { Text } from '../ui/Text';
import { deviceColors } from './constants';

/**
 * Excludes the status bar: with a top inset of 47 the whole header is 107 high.
 */
const BAR_HEIGHT = 60;
const END_WIDTH = 40;

type Props = {
  title?: string;
  titleNumberOfLines?: number;
  rightSlot?: ReactNode;
  /**
   * Takes effect only with a centred title; with a left one the slot is END_WIDTH wide.
   */
  rightSlotWidth?: number;
  backgroundColor?: string;
  tintColor?: string;
  titleAlign?: 'center' | 'left';
};

/** The bar at the top of a device or statistics page. */
export function PageHeader({
  title = '',
  titleNumberOfLines = 1,
  rightSlot,
  rightSlotWidth = END_WIDTH,
  backgroundColor = deviceColors.header,
  tintColor = colors.text,
  titleAlign = 'center',
}: Props) {
  const { top } = useSafeAreaInsets();
  const goBack = useBackOnce();
  const isCentred = titleAlign === 'center';
  const text = title !== '' && (
    <Text
      role="heading"
      aria-level={1}
      strong
      fontSize={18}
      lineHeight={22}
      color={tintColor}
      numberOfLines={titleNumberOfLines}
      textAlign={isCentred ? 'center' : 'left'}
    >
      {title}
    </Text>
  );
  // The centred layer is padded equally on both sides by the wider end plus 24: a slot of 90 gives
  // 114 left and right, which keeps the title centred and clear of the slot. It ignores touches,
  // so it doesn't block the controls.
  return (
    <View style={{ height: top + BAR_HEIGHT, paddingTop: top, backgroundColor }}>
      <View style={{ flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8, paddingHorizontal: 16 }}>
        {isCentred && (
          <View
            pointerEvents="none"
            style={[StyleSheet.absoluteFill, { justifyContent: 'center', paddingHorizontal: Math.max(END_WIDTH, rightSlotWidth) + 24 }]}
          >
            {text}
          </View>
        )}
        <BackButton onPress={goBack} color={tintColor} />
        {!isCentred && <View style={{ flex: 1, paddingHorizontal: 8 }}>{text}</View>}
        <View style={{ width: isCentred ? rightSlotWidth : END_WIDTH, alignItems: 'flex-end' }}>{rightSlot}</View>
      </View>
    </View>
  );
}
