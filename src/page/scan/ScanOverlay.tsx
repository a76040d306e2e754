import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import Animated, { cancelAnimation, Easing, useAnimatedStyle, useSharedValue, withRepeat, withTiming } from 'react-native-reanimated';
import Svg, { Defs, Line, LinearGradient, Rect, Stop } from 'react-native-svg';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';

const FRAME = 320;
const BAND = 116;
/** The buttons' part of the screen. */
const BOTTOM = 150;

const lines = Array.from({ length: 18 }, (_, index) => `${(index / 17) * 100}%`);

function ScanGrid() {
  return (
    <Svg width="100%" height="100%" style={StyleSheet.absoluteFill}>
      {lines.map((at) => (
        <Line key={`x${at}`} x1={at} x2={at} y1="0" y2="100%" stroke="#fff" strokeOpacity={0.13} strokeWidth={StyleSheet.hairlineWidth} />
      ))}
      {lines.map((at) => (
        <Line key={`y${at}`} x1="0" x2="100%" y1={at} y2={at} stroke="#fff" strokeOpacity={0.1} strokeWidth={StyleSheet.hairlineWidth} />
      ))}
    </Svg>
  );
}

/** A light that sweeps down the frame. */
function ScanBand() {
  const progress = useSharedValue(0);
  useEffect(() => {
    progress.value = withRepeat(withTiming(1, { duration: 2200, easing: Easing.inOut(Easing.cubic) }), -1);
    return () => cancelAnimation(progress);
  }, [progress]);
  const moved = useAnimatedStyle(() => ({ transform: [{ translateY: -BAND + progress.value * FRAME }] }));
  return (
    <Animated.View style={[{ position: 'absolute', top: 0, left: 0, right: 0, height: BAND }, moved]}>
      <Svg width="100%" height="100%">
        <Defs>
          <LinearGradient id="scanBand" x1="0" y1="0" x2="0" y2="1">
            <Stop offset="0" stopColor={colors.accent} stopOpacity={0} />
            <Stop offset="1" stopColor={colors.accent} stopOpacity={0.45} />
          </LinearGradient>
        </Defs>
        <Rect width="100%" height="100%" fill="url(#scanBand)" />
        <Rect y={BAND - 2} width="100%" height={2} fill="#5AB0FF" />
      </Svg>
    </Animated.View>
  );
}

/** Shows where to hold the code while the camera looks for one. */
export function ScanOverlay() {
  const { t } = useTranslation();
  return (
    <View pointerEvents="none" style={StyleSheet.absoluteFill}>
      <ScanGrid />
      <View style={{ flex: 1, marginBottom: BOTTOM, alignItems: 'center', justifyContent: 'center' }}>
        <View style={{ width: FRAME, height: FRAME, borderRadius: 8, borderWidth: 1, borderColor: 'rgba(255,255,255,0.6)', overflow: 'hidden' }}>
          <ScanBand />
        </View>
        <View
          style={{
            position: 'absolute',
            top: '50%',
            marginTop: FRAME / 2 + 10,
            paddingHorizontal: 14,
            paddingVertical: 6,
            borderRadius: 12,
            backgroundColor: 'rgba(0,0,0,0.5)',
          }}
        >
          <Text textAlign="center">{t('scan.hint')}</Text>
          <Text kind="label" tone="secondary" textAlign="center">
            {t('scan.scanning')}
          </Text>
        </View>
      </View>
    </View>
  );
}
