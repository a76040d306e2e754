import { useIsFocused } from 'expo-router';
import { useEffect, useId } from 'react';
import { View, type ViewStyle } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useReducedMotion,
  useSharedValue,
  withDelay,
  withRepeat,
  withSequence,
  withTiming,
} from 'react-native-reanimated';
import Svg, { Circle, Defs, LinearGradient, RadialGradient, Stop } from 'react-native-svg';
import { useIsAppActive } from '@/hooks/useIsAppActive';
import type { SecuritySystemKey, SecuritySystemStatus } from '@/models/security/states';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { SecurityNodeIcon } from './SecurityNodeIcon';
import { SecurityStatusPill } from './SecurityStatusPill';
import { getShieldLayout, nodeLooks } from './shieldLook';
import { ShieldPicture } from './ShieldPicture';

const CIRCLE = 58;
const GLOW = 94;

/** Around the shield, in the order of the statuses. */
const places: ViewStyle[] = [
  { left: -16, top: 62 },
  { right: -16, top: 62 },
  { left: -8, bottom: 38 },
  { right: -8, bottom: 38 },
];

const swing = { duration: 1500, easing: Easing.inOut(Easing.sin) };

type Texts = {
  labels: Record<SecuritySystemKey, string>;
  normalText: string;
  noDeviceText: string;
  alarmText: (alarmCount: number) => string;
};

type Props = Texts & {
  alarm: boolean;
  /** False while nobody can say that all is well. */
  isKnown?: boolean;
  statuses: readonly SecuritySystemStatus[];
  /** The room on the page. */
  width: number;
  onSystemPress: (key: SecuritySystemKey) => void;
};

function getStateText({ state, alarmCount }: SecuritySystemStatus, { normalText, noDeviceText, alarmText }: Texts) {
  if (state === 'alarm') return alarmText(alarmCount);
  return { normal: normalText, noDevice: noDeviceText, unknown: '--' }[state];
}

function NodeCircle({ status: { key, state } }: { status: SecuritySystemStatus }) {
  const id = useId();
  const { color, gradient } = nodeLooks[state];
  const iconSize = key === 'electrical' ? 30 : 25;
  return (
    <View style={{ width: CIRCLE, height: CIRCLE, alignItems: 'center', justifyContent: 'center' }}>
      <Svg width={GLOW} height={GLOW} style={{ position: 'absolute', left: (CIRCLE - GLOW) / 2, top: (CIRCLE - GLOW) / 2 }} aria-hidden>
        <Defs>
          <RadialGradient id={`${id}glow`} cx="0.5" cy="0.5" r="0.5">
            <Stop offset="0" stopColor={color} stopOpacity={0.26} />
            <Stop offset="0.55" stopColor={color} stopOpacity={0.22} />
            <Stop offset="1" stopColor={color} stopOpacity={0} />
          </RadialGradient>
          <LinearGradient id={`${id}fill`} x1="0.12" y1="0.08" x2="0.88" y2="0.92">
            <Stop offset="0" stopColor={gradient[0]} />
            <Stop offset="0.48" stopColor={gradient[1]} />
            <Stop offset="1" stopColor={gradient[2]} />
          </LinearGradient>
        </Defs>
        <Circle cx={GLOW / 2} cy={GLOW / 2} r={GLOW / 2} fill={`url(#${id}glow)`} />
        <Circle cx={GLOW / 2} cy={GLOW / 2} r={(CIRCLE - 1) / 2} fill={`url(#${id}fill)`} stroke={color} strokeOpacity={0.56} />
      </Svg>
      {/* In its own box the icon stands above the drawn circle, also in browsers. */}
      <View>
        <SecurityNodeIcon type={key} color={color} width={iconSize} height={iconSize} />
      </View>
    </View>
  );
}

/** The shield over the home amid its four protection systems; it pulses while one of them is in alarm. */
export function SecurityShield({ alarm, isKnown = true, statuses, width, onSystemPress, ...texts }: Props) {
  const layout = getShieldLayout(width);
  const isCalm = useReducedMotion();
  const isFocused = useIsFocused();
  const isActive = useIsAppActive();
  const pulses = alarm && isFocused && isActive && !isCalm;
  const pulse = useSharedValue(0);

  useEffect(() => {
    if (!pulses) return undefined;
    const rest = withDelay(1000, withTiming(0, { duration: 0 }));
    pulse.value = withRepeat(withSequence(withTiming(1, swing), withDelay(100, withTiming(0, swing)), rest), -1);
    return () => {
      cancelAnimation(pulse);
      pulse.value = 0;
    };
  }, [pulses, pulse]);

  const breathing = useAnimatedStyle(() =>
    pulses ? { opacity: 0.72 + 0.28 * pulse.value, transform: [{ scale: 0.97 + 0.055 * pulse.value }] } : { opacity: 1, transform: [{ scale: 1 }] },
  );

  return (
    <View style={{ width: layout.width, height: layout.height, alignSelf: 'center' }}>
      <View
        pointerEvents="none"
        style={{
          position: 'absolute',
          left: layout.ring.left,
          top: layout.ring.top,
          width: layout.ring.size,
          height: layout.ring.size,
          borderRadius: layout.ring.size / 2,
          borderWidth: 1,
          borderStyle: 'dashed',
          borderColor: 'rgba(73,210,196,0.28)',
        }}
      />
      <Animated.View pointerEvents="none" style={[{ position: 'absolute', left: layout.picture.left, top: layout.picture.top }, breathing]}>
        <ShieldPicture look={alarm ? 'alarm' : isKnown ? 'normal' : 'unknown'} width={layout.picture.width} height={layout.picture.height} />
      </Animated.View>
      {statuses.map((status, index) => {
        const { color, labelColor } = nodeLooks[status.state];
        const label = texts.labels[status.key];
        const stateText = getStateText(status, texts);
        return (
          <Touchable
            key={status.key}
            onPress={() => onSystemPress(status.key)}
            style={[{ position: 'absolute', width: 104, alignItems: 'center', gap: 5 }, places[index]]}
          >
            <NodeCircle status={status} />
            <Text kind="label" strong textAlign="center" numberOfLines={2} color={labelColor}>
              {label}
            </Text>
            <SecurityStatusPill compact text={stateText} color={color} />
          </Touchable>
        );
      })}
    </View>
  );
}
