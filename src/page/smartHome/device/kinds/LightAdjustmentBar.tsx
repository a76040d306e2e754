/*
 * Draws a labelled percent slider on a gradient track, in a brightness or a colour form. While a
 * finger drags, the position lives in local state and wins over the value from the parent; letting
 * go or cancelling clears it, so the parent's value shows again. The figure in the header, the dot
 * beside the label and the thumb all follow that one position.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Slider } from '@/components/ui/Slider';
import { Text } from '@/components/ui/Text';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { resolveGradientColor } from './light';

const ramps = {
  brightness: ['#151820', '#343844', '#6E7480', '#C9CED6', '#FFFFFF'],
  color: ['#FF3B3B', '#FFB020', '#F8F950', '#28D879', '#16C7FF', '#3154FF', '#B447FF', '#FF3B86'],
} as const;
/**
 * The thumb keeps this colour wherever it stands on the colour track; in brightness mode it is
 * worked out from the ramp instead.
 */
const COLOR_THUMB = '#16C7FF';
/** Where the thumb waits while nothing is known. */
const restPositions = { brightness: 0, color: 58 };

type Props = {
  mode: keyof typeof ramps;
  label: string;
  /** From 0 to 100; null while it is unknown. */
  value: number | null;
  /** The light is told another value. */
  loading?: boolean;
  disabled?: boolean;
  onDisabledPress?: () => void;
  /** Without it the bar only shows: let go, it returns to the light's own value. */
  onCommit?: (value: number) => void;
};

export function LightAdjustmentBar({ mode, label, value, loading = false, disabled = false, onDisabledPress, onCommit }: Props) {
  const [moved, setMoved] = useState<number | null>(null);
  // `??` rather than `||`, because 0 is a real position: dragging a light from 40 down to 0 has to
  // show 0%, not 40%.
  const shown = moved ?? value;
  const position = shown ?? restPositions[mode];
  const color = mode === 'color' ? COLOR_THUMB : resolveGradientColor(ramps.brightness, position);
  return (
    <Card style={{ paddingBottom: 8 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
        <View style={{ width: 8, height: 8, borderRadius: 4, backgroundColor: color }} />
        <Text kind="label" flex={1}>
          {label}
        </Text>
        {loading && <CupertinoActivityIndicator size="small" />}
        <Text figures kind="label" strong>
          {shown === null ? DEVICE_EMPTY_TEXT : `${shown}%`}
        </Text>
      </View>
      <Slider
        label={label}
        value={position}
        valueText={(now) => `${now}%`}
        onChange={setMoved}
        onCommit={(next) => {
          // From here on the parent's value shows, so a parent that acts on the commit must hand
          // back the new value at once, or the thumb jumps to the old one.
          setMoved(null);
          onCommit?.(next);
        }}
        onCancel={() => setMoved(null)}
        disabled={disabled}
        onDisabledPress={onDisabledPress}
        trackColors={ramps[mode]}
        thumbColor={color}
      />
    </Card>
  );
}
