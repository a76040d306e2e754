import { useEffect } from 'react';
import { View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { colors } from '@/lib/colors';
import { Touchable } from './Touchable';

const WIDTH = 46;
const HEIGHT = 28;
const EDGE = 3;

type Props = { value: boolean; onChange: (value: boolean) => void; label: string; disabled?: boolean };

/** On or off. In a row of a section, `ListRow` has one that answers a tap anywhere. */
export function Switch({ value, onChange, label, disabled }: Props) {
  return (
    <Touchable role="switch" aria-checked={value} label={label} disabled={disabled} size={{ width: WIDTH, height: HEIGHT }} onPress={() => onChange(!value)}>
      <SwitchLook value={value} />
    </Touchable>
  );
}

/** The drawing of a switch, for a larger thing that is pressed. */
export function SwitchLook({ value }: { value: boolean }) {
  const place = useSharedValue(value ? 1 : 0);
  useEffect(() => {
    place.value = withTiming(value ? 1 : 0, { duration: 160 });
  }, [value, place]);
  const knob = useAnimatedStyle(() => ({ transform: [{ translateX: place.value * (WIDTH - HEIGHT) }] }));
  return (
    <View style={{ width: WIDTH, height: HEIGHT, padding: EDGE, borderRadius: HEIGHT / 2, backgroundColor: value ? colors.accent : colors.off }}>
      <Animated.View style={[{ width: HEIGHT - 2 * EDGE, height: HEIGHT - 2 * EDGE, borderRadius: HEIGHT / 2 - EDGE, backgroundColor: colors.text }, knob]} />
    </View>
  );
}
