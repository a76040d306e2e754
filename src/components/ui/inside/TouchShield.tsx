import { StyleSheet, View } from 'react-native';

/** Keeps touches from all that lies below it. The phone leaves out a view that shows nothing, unless it is told not to. */
export const TouchShield = () => <View collapsable={false} style={StyleSheet.absoluteFill} />;
