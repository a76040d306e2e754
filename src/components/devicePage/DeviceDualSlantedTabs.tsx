import { useId } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Defs, LinearGradient, Path, Stop } from 'react-native-svg';
import { colors } from '@/lib/colors';
import { FittingText } from '../ui/FittingText';
import { TabRow } from '../ui/TabRow';
import { deviceColors } from './deviceColors';
import { GradientBar } from './GradientBar';

const DEVICE_DUAL_TABS_HEADER_HEIGHT = 80;

type Props = { tabs: { key: string; label: string }[]; activeTab: string; onTabChange: (key: string) => void };

const WIDTH = 390;
/** How far a raised tab leans over its neighbour, at its head and at its foot. */
const [HEAD, FOOT] = [2, 22];
/** Keeps a label clear of a raised neighbour. */
const LABEL_MARGIN = 11;

/** The raised tab: its sides lean outwards where it has a neighbour, and follow the edge where it has none. */
function getRaisedPath(index: number, count: number): string {
  const [left, right] = [index, index + 1].map((place) => (place / count) * WIDTH) as [number, number];
  const start = index === 0 ? 'M0 80 V20 Q0 0 20 0' : `M${left - FOOT} 80 L${left - HEAD - 4} 10 Q${left - HEAD + 1} 0 ${left + 5} 0`;
  const end = index === count - 1 ? 'H370 Q390 0 390 20 V80 Z' : `H${right - 5} Q${right + HEAD - 1} 0 ${right + HEAD + 4} 10 L${right + FOOT} 80 Z`;
  return `${start} ${end}`;
}

function SlantedBackground({ index, count }: { index: number; count: number }) {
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
      <Path d={getRaisedPath(index, count)} fill={`url(#${id})`} />
    </Svg>
  );
}

/** Two or three tabs at the head of a panel; the chosen one is raised. */
export function DeviceDualSlantedTabs({ tabs, activeTab, onTabChange }: Props) {
  return (
    <View style={{ height: DEVICE_DUAL_TABS_HEADER_HEIGHT, overflow: 'hidden' }}>
      <View pointerEvents="none" aria-hidden style={StyleSheet.absoluteFill}>
        <SlantedBackground
          index={Math.max(
            0,
            tabs.findIndex(({ key }) => key === activeTab),
          )}
          count={tabs.length}
        />
      </View>
      <TabRow
        tabs={tabs}
        activeTab={activeTab}
        onTabChange={onTabChange}
        style={{ flex: 1 }}
        renderTab={({ label }, isSelected) => (
          <View style={{ height: 56, alignItems: 'center', justifyContent: 'center', gap: 6, paddingHorizontal: LABEL_MARGIN }}>
            <FittingText strong fontSize={15} minimumFontSize={12} lineHeight={20} color={isSelected ? colors.text : deviceColors.quiet}>
              {label}
            </FittingText>
            <GradientBar width={18} height={4} visible={isSelected} />
          </View>
        )}
      />
    </View>
  );
}
