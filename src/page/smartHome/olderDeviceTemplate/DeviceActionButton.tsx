/*
 * Draws the panel with the raised middle along the bottom of a device page and puts the power
 * button and its visible label on it. The label also names the button for accessibility, so the
 * text below is hidden from screen readers.
 */
import { useId } from 'react';
import { useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import Svg, { Defs, LinearGradient, Path, Stop } from 'react-native-svg';
import type { IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { PowerButton } from './PowerButton';

/**
 * The upper edge in a 375-wide drawing, left to right. It ends at the right side, so adding
 * V166H0Z closes it into the panel's area. The .5 keeps the one-unit stroke from being cut off at
 * the top.
 */
const EDGE = 'M0 20H48C64 20 64 .5 79 .5H299C314 .5 314 20 330 20H375';

/** The device's main action, on a panel along the bottom of the page. */
export function DeviceActionButton({ icon, label, onPress }: { icon?: IconName; label: string; onPress?: () => void }) {
  const { bottom } = useSafeAreaInsets();
  const width = Math.max(320, useWindowDimensions().width);
  // Keeps the proportions of the drawing: a width of 375 gives 166, and the minimum of 320 gives
  // 141.65, rounded up to 142.
  const height = Math.ceil((width * 166) / 375);
  const id = useId();
  return (
    <View style={{ width, height, alignItems: 'center', justifyContent: 'flex-end', gap: 14, paddingBottom: 12 + bottom }}>
      <Svg aria-hidden width={width} height={height} viewBox="0 0 375 166" style={{ position: 'absolute', left: 0, top: 0 }}>
        <Defs>
          <LinearGradient id={id} x1="0" y1="0" x2="0" y2="1">
            <Stop offset="0" stopColor="#FFFFFF" stopOpacity={0.2} />
            <Stop offset="1" stopColor="#FFFFFF" stopOpacity={0} />
          </LinearGradient>
        </Defs>
        <Path d={`${EDGE}V166H0Z`} fill="#FFFFFF" fillOpacity={0.04} />
        <Path d={EDGE} fill="none" stroke={`url(#${id})`} />
      </Svg>
      <PowerButton icon={icon} label={label} onPress={onPress} />
      <Text aria-hidden>{label}</Text>
    </View>
  );
}
