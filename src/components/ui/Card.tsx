import { View, type ViewProps } from 'react-native';
import { CardSvg } from './CardSvg';

/** A raised surface for related content. */
export function Card({ style, children, ...view }: ViewProps) {
  return (
    <View {...view} style={[{ borderRadius: 16, padding: 16, overflow: 'hidden' }, style]}>
      <CardSvg rx={16} fillOpacity={0.06} />
      {children}
    </View>
  );
}
