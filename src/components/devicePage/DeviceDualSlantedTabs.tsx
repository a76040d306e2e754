import { useId } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Defs, LinearGradient, Path, Stop } from 'react-native-svg';
import { colors } from '../ui/colors';
import { TabRow } from '../ui/TabRow';
import { Text } from '../ui/Text';
import { deviceColors } from './constants';
import { GradientBar } from './GradientBar';

export const DEVICE_DUAL_TABS_HEADER_HEIGHT = 80;

type Props = { tabs: { key: string; label: string }[]; activeTab: string; onTabChange: (key: string) => void };

/** The raised half leans over the other one. */
function SlantedBackground({ isSecond }: { isSecond: boolean }) {
  const id = useId();
  return (
    <Svg style={StyleSheet.absoluteFill} width="100%" height="100%" viewBox="0 0 390 80" preserveAspectRatio="none">
      <Defs>
        <LinearGradient id={id} x1="0" y1="0" x2="0" y2="1">
          <Stop offset="0" stopColor="#343A46" />
          <Stop offset="1" stopColor="#262B35" />
        </LinearGradient>
      </Defs>
      <Path d="M0 12 H390 V80 H0 Z" fill="#1B1F27" />
      <Path d={isSecond ? 'M390 20 Q390 0 370 0 H200 Q188 0 183 10 L150 80 H390 Z' : 'M0 20 Q0 0 20 0 H190 Q202 0 207 10 L240 80 H0 Z'} fill={`url(#${id})`} />
    </Svg>
  );
}

export function DeviceDualSlantedTabs({ tabs, activeTab, onTabChange }: Props) {
  return (
    <View style={{ height: DEVICE_DUAL_TABS_HEADER_HEIGHT, overflow: 'hidden' }}>
      <View pointerEvents="none" aria-hidden style={StyleSheet.absoluteFill}>
        <SlantedBackground isSecond={tabs.findIndex(({ key }) => key === activeTab) > 0} />
      </View>
      <TabRow
        tabs={tabs}
        activeTab={activeTab}
        onTabChange={onTabChange}
        style={{ flex: 1 }}
        renderTab={({ label }, isSelected) => (
          <View style={{ height: 56, alignItems: 'center', justifyContent: 'center', gap: 6, paddingHorizontal: 8 }}>
            <Text
              strong
              fontSize={15}
              lineHeight={20}
              numberOfLines={1}
              adjustsFontSizeToFit
              minimumFontScale={0.8}
              color={isSelected ? colors.text : deviceColors.quiet}
            >
              {label}
            </Text>
            <GradientBar width={18} height={4} visible={isSelected} />
          </View>
        )}
      />
    </View>
  );
}
