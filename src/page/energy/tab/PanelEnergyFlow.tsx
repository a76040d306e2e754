/*
 * Draws a smart panel with a line to each of its ports, and moving lights on the lines that carry
 * power. PanelEnergyFlow sorts the ports and leaves the waiting and empty states to
 * PanelRequestState. Diagram measures its own width, gets all positions from panelFlowLayout, and
 * draws nothing before the width is known. Lines and lights are painted first, so the panel's
 * picture and the port cards lie above them. When the panel is offline, its powers count as zero,
 * which stops the lights and replaces the figures with placeholders.
 */
import { useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { DevicePicture } from '@/components/devicePictures/DevicePicture';
import { OverviewCard } from '@/components/energyCard/OverviewCard';
import { roundPolyline, toPathData } from '@/components/flow/geometry';
import { useFlowAnimationClock } from '@/components/flow/motion';
import { STRUCTURE_LINE_COLOR } from '@/components/panel/panelColors';
import { FLOW_LINE_WIDTH, PanelFlowPath } from '@/components/panel/PanelFlowPath';
import { PanelPortPicture } from '@/components/panel/PanelPortPicture';
import { PanelRequestState } from '@/components/panel/PanelRequestState';
import { TwoLineLabel } from '@/components/panel/TwoLineLabel';
import { CardSvg } from '@/components/ui/CardSvg';
import { FittingText } from '@/components/ui/FittingText';
import { useLetterScale } from '@/components/ui/letterScale';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useNavigateOnce } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import {
  getPanelStatus,
  getPanelType,
  getPortName,
  panelMetric,
  panelPortReading,
  panelPorts,
  type PanelIndicators,
  type ValidPort,
} from '@/models/panel/panel';
import { toPanelParams, type PanelId, type usePanelPorts } from '@/queries/panel';
import { NODE_GAP, panelFlowLayout } from './panelFlowLayout';
import { PanelStatusPill } from './PanelStatusPill';

/** Height by width of the panel's picture. */
const PANEL_FRONT_ASPECT_RATIO = 1;
/**
 * All lights share this interval; what sets the ports apart is the phase, index / 7, so that they
 * don't all move in step.
 */
const EMISSION_MS = 2000;
/**
 * Colours a port's id while its power isn't zero.
 */
const ACTIVE = '#2CE091';
/**
 * Sets the size of a port's picture and is also part of the card height, so a larger picture makes
 * the cards taller by itself.
 */
const PICTURE = 35;

type Props = {
  /**
   * The whole query is needed, not just its data, because PanelRequestState works from it.
   */
  ports: ReturnType<typeof usePanelPorts>;
  indicators: PanelIndicators | null | undefined;
  request: PanelId;
  animationEnabled: boolean;
};

/** What flows between the panel and each of its ports. */
export function PanelEnergyFlow({ ports: query, indicators, request, animationEnabled }: Props) {
  const { t } = useTranslation();
  // Ordering by id keeps a port in the same place when a refresh delivers the ports in another
  // order, since places are given out by index. The memo keeps the array until the query's data
  // changes.
  const ports = useMemo(() => panelPorts(query.data).sort((a, b) => a.portId.localeCompare(b.portId)), [query.data]);
  return (
    <OverviewCard
      title={t('device-v2.smartPanel.current.realtimeFlow')}
      titleMinimumFontScale={7 / 9}
      headerRight={<PanelStatusPill indicators={indicators} />}
    >
      <PanelRequestState query={query} empty={ports.length === 0} minHeight={360}>
        <Diagram ports={ports} isOffline={getPanelStatus(indicators) === 'offline'} request={request} animationEnabled={animationEnabled} />
      </PanelRequestState>
    </OverviewCard>
  );
}

type DiagramProps = { ports: ValidPort[]; isOffline: boolean; request: PanelId; animationEnabled: boolean };

function Diagram({ ports, isOffline, request, animationEnabled }: DiagramProps) {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const letterScale = useLetterScale();
  // Zero means not measured yet, and holds back all drawing until onLayout has reported a width.
  const [width, setWidth] = useState(0);
  // More than four ports don't add columns: three ports use three, seven ports use four.
  const columns = Math.min(4, ports.length);
  // Four columns have three gaps, which come off the width before it is split. The floor of 0
  // matters in the first render, when the width is still 0 and the gaps alone would make the
  // result negative.
  const nodeWidth = Math.max(0, (width - (columns - 1) * NODE_GAP) / columns);
  // A name of two lines and the figure grow with the phone's letters.
  const nodeHeight = PICTURE + 28 + Math.ceil(48 * letterScale);
  // With normal letters a card is 35 + 28 + 48 = 111 high, and at a letter scale of 1.5 it is 35 +
  // 28 + 72 = 135. The layout has to get these same sizes, because the cards are placed by the
  // routes it returns.
  const layout = panelFlowLayout(width, ports.length, nodeWidth, nodeHeight, nodeHeight, PANEL_FRONT_ASPECT_RATIO);
  const { centerLeft: left, centerTop: top, centerWidth, centerHeight } = layout;

  // Ports and routes are matched by index, so the layout must return one route for each port, as
  // the assertion presumes. A port without a flow power counts as 0, and an offline panel
  // overrides whatever was last read.
  const nodes = ports.map((port, index) => {
    const reading = panelPortReading(port);
    return { port, reading, route: layout.routes[index]!, power: isOffline ? 0 : (reading.flowPower ?? 0) };
  });
  // One clock serves all lights, and it is asked to run only if some port has power. The test is
  // for non-zero, so a negative power keeps it running too.
  const clock = useFlowAnimationClock(animationEnabled && nodes.some(({ power }) => power !== 0));

  return (
    <View
      style={{ height: layout.height }}
      onLayout={({ nativeEvent }) => {
        // Differences below half a point are ignored, so rounding can't cause a chain of renders:
        // after 360, a width of 360.3 changes nothing, while 361 lays the diagram out again.
        if (Math.abs(nativeEvent.layout.width - width) >= 0.5) setWidth(nativeEvent.layout.width);
      }}
    >
      {width > 0 && (
        <>
          <View pointerEvents="none" aria-hidden style={StyleSheet.absoluteFill}>
            <Svg width="100%" height="100%">
              {nodes.map(({ port, route }) => (
                <Path
                  key={port.portId}
                  d={toPathData(roundPolyline(route.points))}
                  fill="none"
                  stroke={STRUCTURE_LINE_COLOR}
                  strokeOpacity={0.86}
                  strokeWidth={FLOW_LINE_WIDTH}
                  strokeLinecap="round"
                />
              ))}
            </Svg>
            {nodes.map(
              ({ port, route, power }, index) =>
                power !== 0 && (
                  <PanelFlowPath key={port.portId} points={route.points} clock={clock} phase={index / 7} power={power} emissionInterval={EMISSION_MS} />
                ),
            )}
          </View>
          <Touchable
            label={t('device-v2.smartPanel.title')}
            onPress={() =>
              navigate({
                pathname: '/page/devices-v2/devices/smartPanel',
                params: { ...toPanelParams(request), deviceTypeId: 'smartPanel', deviceTypeName: 'smartPanel' },
              })
            }
            style={{ position: 'absolute', left, top, width: centerWidth, height: centerHeight }}
          >
            <DevicePicture name="smartPanel" size={centerWidth} dimmed={isOffline} />
          </Touchable>
          {nodes.map(({ port, reading, route, power }) => (
            <View
              key={port.portId}
              style={{
                position: 'absolute',
                left: route.left,
                top: route.top,
                width: route.nodeWidth,
                height: route.height,
                alignItems: 'center',
                padding: 4,
                paddingTop: 10,
                gap: 4,
              }}
            >
              <CardSvg rx={12} fillOpacity={0.05} />
              <Text strong fontSize={9} lineHeight={12} color={power === 0 ? colors.quiet : ACTIVE} style={{ position: 'absolute', top: 5, right: 7 }}>
                {port.portId}
              </Text>
              <View style={{ opacity: isOffline ? 0.5 : 1 }}>
                <PanelPortPicture type={getPanelType(port.portDeviceType)} size={PICTURE} />
              </View>
              <View style={{ flex: 1, alignSelf: 'stretch', justifyContent: 'center' }}>
                <TwoLineLabel text={getPortName(port, t)} fontSize={11} minimumFontSize={9} lineHeight={14} color="#D6DDE8" />
              </View>
              <FittingText strong figures fontSize={13} minimumFontSize={9} lineHeight={17} color={isOffline ? colors.quiet : colors.text}>
                {isOffline || reading.value === null ? DEVICE_EMPTY_TEXT : panelMetric(reading.value)}
                <Text fontSize={9} lineHeight={17} color={isOffline ? colors.quiet : colors.text}>{` ${reading.unit}`}</Text>
              </FittingText>
            </View>
          ))}
        </>
      )}
    </View>
  );
}
