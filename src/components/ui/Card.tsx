import { View, type ViewProps } from 'react-native';
import { CARD_RADIUS, CardSvg } from './CardSvg';

/** A raised surface for related content. */
export function Card({ style, children, ...view }: ViewProps) {
  return (
    <View {...view} style={[{ borderRadius: CARD_RADIUS, padding: 16, overflow: 'hidden' }, style]}>
      <CardSvg fillOpacity={0.06} />
      {children}
    </View>
  );
}
