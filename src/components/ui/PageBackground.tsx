import { useId } from 'react';
import { StyleSheet, View, type ImageStyle, type StyleProp, type ViewProps } from 'react-native';
import Svg, { Defs, LinearGradient, RadialGradient, Rect, Stop } from 'react-native-svg';

type Props = ViewProps & { imageStyle?: StyleProp<ImageStyle> };

/** The page's ground: a dark slope with a cool light from the upper edge. */
export function PageBackground({ style, imageStyle, children, ...view }: Props) {
  const id = useId();
  return (
    <View {...view} style={[{ flex: 1, backgroundColor: '#20232B' }, style]}>
      <View style={[StyleSheet.absoluteFill, imageStyle as ViewProps['style']]} pointerEvents="none" aria-hidden>
        <Svg width="100%" height="100%" preserveAspectRatio="none">
          <Defs>
            <LinearGradient id={`${id}slope`} x1="0" y1="0" x2="0" y2="1">
              <Stop offset="0" stopColor="#262B36" />
              <Stop offset="0.45" stopColor="#1B1E26" />
              <Stop offset="1" stopColor="#15171D" />
            </LinearGradient>
            <RadialGradient id={`${id}light`} cx="0.82" cy="0" r="0.75">
              <Stop offset="0" stopColor="#3E6E9E" stopOpacity={0.34} />
              <Stop offset="1" stopColor="#3E6E9E" stopOpacity={0} />
            </RadialGradient>
          </Defs>
          <Rect width="100%" height="100%" fill={`url(#${id}slope)`} />
          <Rect width="100%" height="60%" fill={`url(#${id}light)`} />
        </Svg>
      </View>
      {children}
    </View>
  );
}
