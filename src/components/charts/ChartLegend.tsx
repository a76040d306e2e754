/*
 * Lists the series as a wrapping row of checkboxes and holds no state: a press reports the entry's
 * position, and the parent hands the changed `hidden` back.
 */
import { View } from 'react-native';
import Svg, { Path, Rect } from 'react-native-svg';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';

/**
 * With a negativeColor the swatch is split along a slant, `color` on the left and negativeColor
 * painted over the right part.
 */
type LegendEntry = { name: string; color: string; /** Colour of the values below zero. */ negativeColor?: string };

type Props = { entries: readonly LegendEntry[]; hidden: readonly number[]; onToggle: (index: number) => void };

/** Names the series; a press switches one off or on. */
export function ChartLegend({ entries, hidden, onToggle }: Props) {
  return (
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', columnGap: 16, marginTop: 2 }}>
      {entries.map(({ name, color, negativeColor }, index) => {
        // Positions stand for the series, so `entries` must keep the order that `hidden` refers
        // to. Hidden entries are dimmed and not removed, so that they can be pressed again.
        const isHidden = hidden.includes(index);
        return (
          <Touchable
            key={index}
            role="checkbox"
            label={name}
            aria-checked={!isHidden}
            size={{ width: 44, height: 32 }}
            onPress={() => onToggle(index)}
            style={{ flexDirection: 'row', alignItems: 'center', gap: 6, minWidth: 44, minHeight: 32 }}
          >
            <Svg width={12} height={12} opacity={isHidden ? 0.35 : 1} aria-hidden>
              <Rect width={12} height={12} rx={2} fill={color} />
              {negativeColor && <Path d="M9 0H10A2 2 0 0 1 12 2V10A2 2 0 0 1 10 12H3Z" fill={negativeColor} />}
            </Svg>
            <Text kind="caption" color={isHidden ? '#999999' : '$label'}>
              {name}
            </Text>
          </Touchable>
        );
      })}
    </View>
  );
}
