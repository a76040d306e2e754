/*
 * Draws the panel as a hub with a curve to or from each energy node, and lets dots run along the
 * curves that carry a flow. The measured width and the nodes go through getHubRoutes, whose curves
 * are turned into points for the lines, segments for the dots and tips for the arrows. Lines,
 * arrows, dots and node labels are all drawn from that one list of routes, so they agree on place,
 * and one clock drives the dots. The drawn layer takes no touches and is hidden from screen
 * readers; the readings are ordinary text above it.
 */
import { useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { useStable } from '@/components/charts/useStable';
import { FlowDot } from '@/components/flow/FlowDot';
import { buildPathPoints, buildSegments, toPathData } from '@/components/flow/geometry';
import { useFlowAnimationClock } from '@/components/flow/motion';
import { PanelCard } from '@/components/panel/PanelCard';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import type { EnergyNodeKey, SmartPanelEnergyNode, SmartPanelOverviewRecord } from './panelRecords';
import { getHubRoutes, HUB, HUB_HEIGHT, NODE } from './energyHub';

/**
 * Time of one run at speed 1. The period is this divided by the route's speed, so speed 2 takes
 * 1100 ms; routes at speed 0 get no dot, which also keeps the division away from zero.
 */
const LAP_MS = 2200;
const GIVES = '#FF9F0A';
const TAKES = '#36C763';
/**
 * Colour of a line without flow, whatever its node's own colour is.
 */
const STILL = '#4A4A4A';
/**
 * Text colour of a reading whose hub or node is not enabled.
 */
const OFF = '#8F929B';

/**
 * Typed as a full Record, so a new node key fails to compile until it has an icon and a colour.
 * The colour marks the side: sources share one, consumers the other.
 */
const looks: Record<EnergyNodeKey, { icon: IconName; color: string }> = {
  pv: { icon: 'white-balance-sunny', color: GIVES },
  grid: { icon: 'transmission-tower', color: GIVES },
  storage: { icon: 'battery-high', color: GIVES },
  diesel: { icon: 'engine', color: GIVES },
  nonBackupLoad: { icon: 'flash', color: TAKES },
  chargingPile: { icon: 'ev-station', color: TAKES },
  backupLoad: { icon: 'home-lightning-bolt', color: TAKES },
};

type Props = Pick<SmartPanelOverviewRecord, 'totalPower' | 'totalPowerUnit' | 'totalPowerEnabled' | 'totalPowerAvailable'> & { nodes: SmartPanelEnergyNode[] };

/** The panel as a hub: what feeds it on the left, what it feeds on the right. */
export function PanelEnergyFlowCard({ totalPower, totalPowerUnit, totalPowerEnabled, totalPowerAvailable, ...props }: Props) {
  const { t } = useTranslation();
  // Zero means not measured yet, and the curves and the hub wait for a real width. Rounding keeps
  // layout changes within the same whole pixel from setting a new state. At a width of 340 the
  // hub's 100 wide box starts at 120, so its centre falls at 170.
  const [width, setWidth] = useState(0);
  // The memo below depends on this value and not on props.nodes, so its identity decides when the
  // routes are built again.
  const nodes = useStable(props.nodes);
  // Sampling the curves is the costly part, so it is redone only when the width, the nodes or the
  // hub's enabled state change.
  const routes = useMemo(
    () =>
      getHubRoutes(width, nodes, totalPowerEnabled).map(({ curve, ...route }) => {
        // The same points serve the drawn line and the dot's segments, so a dot stays on its line.
        const points = buildPathPoints([curve.p0, curve.p1], [curve], 24);
        // The tip is the curve's end, where the arrowhead has its point: for an end at (100, 50)
        // the other corners are (92, 45) and (92, 55), so it points right. A route at rest loses
        // its node's colour here, and with it the arrow does too.
        return { ...route, points, tip: curve.p1, line: buildSegments(points), color: route.speed > 0 ? looks[route.node.key].color : STILL };
      }),
    [width, nodes, totalPowerEnabled],
  );
  // One moving route is enough to ask for a running clock; with none it is asked to rest.
  const clock = useFlowAnimationClock(routes.some(({ speed }) => speed > 0));
  const hubColor = totalPowerEnabled ? '#F5CF66' : colors.quiet;
  return (
    <View style={{ gap: 12 }}>
      <Text role="heading" aria-level={2} strong>
        {t('device-v2.smartPanel.energyFlow')}
      </Text>
      <PanelCard>
        <View style={{ height: HUB_HEIGHT }} onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}>
          {width > 0 && (
            <View pointerEvents="none" aria-hidden style={StyleSheet.absoluteFill}>
              <Svg width="100%" height="100%">
                {routes.map(({ node, points, speed, color }) => (
                  <Path key={node.key} d={toPathData(points)} fill="none" stroke={color} strokeWidth={2} opacity={speed > 0 ? 0.86 : 0.5} />
                ))}
                {routes.map(({ node, tip: { x, y }, speed, color }) => (
                  <Path key={node.key} d={`M${x} ${y} l-8 -5 v10 Z`} fill={color} opacity={speed > 0 ? 0.9 : 0.5} />
                ))}
              </Svg>
              {routes.map(
                ({ node, line, speed, phase, color }) =>
                  speed > 0 && (
                    <FlowDot key={node.key} line={line} clock={clock} period={LAP_MS / speed} phase={phase}>
                      <Disc radius={7.7} color={color} opacity={0.18} />
                      <Disc radius={2.7} color={color} />
                    </FlowDot>
                  ),
              )}
            </View>
          )}
          {width > 0 && (
            <View style={{ position: 'absolute', top: HUB.y - HUB.radius, left: width / 2 - 50, width: 100, alignItems: 'center', gap: 7 }}>
              <Circle radius={HUB.radius} icon="home-lightning-bolt" color={hubColor} ground={totalPowerEnabled ? '#3A3422' : '#2A2D33'} />
              <Text strong figures fontSize={13} lineHeight={18} textAlign="center" color={totalPowerEnabled ? colors.text : OFF}>
                {totalPowerAvailable ? `${totalPower.toFixed(2)} ${totalPowerUnit}` : DEVICE_EMPTY_TEXT}
              </Text>
            </View>
          )}
          {routes.map(({ node, left, y }) => (
            <Node key={node.key} node={node} left={left} top={y - NODE.radius} />
          ))}
        </View>
      </PanelCard>
    </View>
  );
}

/**
 * The negative offsets centre the disc on its parent's origin: radius 2.7 spans from -2.7 to 2.7.
 * The faint large disc and the small solid one thus share a centre and read as a glowing dot.
 */
const Disc = ({ radius, color, opacity }: { radius: number; color: string; opacity?: number }) => (
  <View
    style={{ position: 'absolute', top: -radius, left: -radius, width: 2 * radius, height: 2 * radius, borderRadius: radius, backgroundColor: color, opacity }}
  />
);

/**
 * The icon's size follows from the radius: 29 for the hub's and 20 for any other. A node given the
 * hub's radius would get the large icon as well.
 */
const Circle = ({ radius, icon, color, ground }: { radius: number; icon: IconName; color: string; ground: string }) => (
  <View
    style={{
      width: 2 * radius,
      height: 2 * radius,
      borderRadius: radius,
      borderWidth: 2,
      borderColor: color,
      backgroundColor: ground,
      alignItems: 'center',
      justifyContent: 'center',
    }}
  >
    <Icon name={icon} size={radius === HUB.radius ? 29 : 20} color={color} />
  </View>
);

/**
 * The caller passes the node's y less its radius as top, so the circle's centre, and not the label
 * below it, lies at the route's y. The two flags act apart: enabled sets the colours, while
 * available decides between the number and the placeholder, so a disabled node can still show a
 * reading.
 */
function Node({ node: { key, power, unit, enabled, available }, left, top }: { node: SmartPanelEnergyNode; left: number; top: number }) {
  const { t } = useTranslation();
  const { icon, color } = looks[key];
  return (
    <View style={{ position: 'absolute', left, top, width: NODE.width, alignItems: 'center', gap: 2 }}>
      <Circle radius={NODE.radius} icon={icon} color={enabled ? color : colors.quiet} ground="#2A2D33" />
      <Text fontSize={10} lineHeight={13} textAlign="center" tone="secondary">
        {t(`device-v2.smartPanel.energy.${key}`)}
      </Text>
      <Text strong figures fontSize={11} lineHeight={14} textAlign="center" color={enabled ? colors.text : OFF}>
        {available ? `${power.toFixed(1)} ${unit}` : DEVICE_EMPTY_TEXT}
      </Text>
    </View>
  );
}
