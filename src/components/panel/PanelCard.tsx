import type { ReactNode } from 'react';
import { type StyleProp, type ViewStyle } from 'react-native';
import { Card } from '../ui/Card';

/** The glass card of the panel's pages. */
export const PanelCard = ({ children, style }: { children: ReactNode; style?: StyleProp<ViewStyle> }) => (
  <Card style={[{ padding: 0 }, style]}>{children}</Card>
);
