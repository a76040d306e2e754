/*
 * Draws a slider for a charging current, with the chosen figure above the thumb and the two bounds
 * below the track. It holds no value itself: the parent passes one in and gets each change back
 * through onChange, normalized to the bounds.
 */
import { View } from 'react-native';
import { Slider } from '@/components/ui/Slider';
import { Text } from '@/components/ui/Text';
import { normalizeChargingCurrent, type ChargingCurrentLimits } from '@/models/charger/current';

type Props = { label: string; limits: ChargingCurrentLimits | undefined; value: number | undefined; onChange: (value: number) => void };

/**
 * Only undefined becomes '--'; a current of 0 reads '0A'.
 */
const inAmperes = (value: number | undefined) => (value === undefined ? '--' : `${value}A`);

/** Sets how many amperes the charger may take, within its own bounds. */
export function CurrentLimit({ label, limits, value, onChange }: Props) {
  const { minCurrent: lowest, maxCurrent: highest } = limits ?? {};
  const hasBounds = lowest !== undefined && highest !== undefined;
  // The thumb's place from 0 to 1: with bounds 6 and 32, a value of 19 gives 13 / 26 = 0.5. Equal
  // bounds would divide by zero, so they give 0.
  const share = hasBounds && value !== undefined && highest > lowest ? Math.min(1, Math.max(0, (value - lowest) / (highest - lowest))) : 0;
  // The figure moves right by a share of the track and back by the same share of its own width, so
  // it never overhangs. The fallback range of 0 to 1 only serves a disabled slider.
  return (
    <View style={{ gap: 4 }}>
      {/* Above the thumb, and within the ends of the track. */}
      <View style={{ alignSelf: 'flex-start', left: `${share * 100}%`, transform: [{ translateX: `${-share * 100}%` }] }}>
        <Text kind="title" figures>
          {inAmperes(value)}
        </Text>
      </View>
      <Slider
        label={label}
        min={lowest ?? 0}
        max={highest ?? 1}
        value={value ?? lowest ?? 0}
        valueText={(amperes) => `${amperes}A`}
        disabled={!hasBounds || value === undefined}
        onChange={(amperes) => hasBounds && onChange(normalizeChargingCurrent(amperes, lowest, highest))}
      />
      <View style={{ flexDirection: 'row', justifyContent: 'space-between' }}>
        {[lowest, highest].map((bound, index) => (
          <Text key={index} kind="caption" tone="secondary" figures>
            {inAmperes(bound)}
          </Text>
        ))}
      </View>
    </View>
  );
}
