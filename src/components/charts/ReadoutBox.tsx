/*
 * Draws a translucent dark box with one title line and, below it, a row per entry that pairs a
 * colour swatch with its text; it keeps no state, so the caller passes finished texts and colours
 * and decides where the box goes.
 */
import { View } from 'react-native';
import { Text } from '../ui/Text';

export type Readout = { title: string; rows: { text: string; color: string }[] };

/** What a chart shows under the finger. */
export function ReadoutBox({ title, rows }: Readout) {
  return (
    <View style={{ flexShrink: 0, minWidth: 100, paddingHorizontal: 8, paddingVertical: 8, borderRadius: 6, backgroundColor: 'rgba(17,17,17,0.88)' }}>
      <Text kind="caption" lineHeight={20} numberOfLines={1} figures>
        {title}
      </Text>
      {rows.map(({ text, color }, index) => (
        <View key={index} style={{ flexDirection: 'row', alignItems: 'center', gap: 6 }}>
          <View style={{ width: 12, height: 12, borderRadius: 3, backgroundColor: color }} />
          <Text kind="caption" lineHeight={20} numberOfLines={1} figures>
            {text}
          </Text>
        </View>
      ))}
    </View>
  );
}
