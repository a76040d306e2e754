import { View } from 'react-native';
import { colors } from './colors';

/** Something here waits to be read. */
export const UnreadDot = () => <View aria-hidden style={{ width: 8, height: 8, borderRadius: 4, backgroundColor: colors.bad }} />;
