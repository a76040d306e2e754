import type { ReactNode } from 'react';
import { View, type StyleProp, type ViewStyle } from 'react-native';
import { CardSvg } from '../ui/CardSvg';

/** The glass card of the panel's pages. */
export const PanelCard = ({ children, style }: { children: ReactNode; style?: StyleProp<ViewStyle> }) => (
  <View style={[{ borderRadius: 16, overflow: 'hidden' }, style]}>
    {children}
    <CardSvg rx={16} fillOpacity={0.04} />
  </View>
);
