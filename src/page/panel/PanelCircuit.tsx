/*
 * Draws the panel's circuit to fit the space it is given, with a legend and a row of supplying
 * ports below. The outer component measures its width and the height of the lower part, and passes
 * what is left to the drawing as a height limit. The drawing asks for a layout first, then for the
 * flows on that layout, and places lines, moving flows, port boxes and contactors by the same
 * coordinates. Every part reads the same ports, contacts and online flag, so they change together.
 */
import { useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { roundPolyline, toPathData } from '@/components/flow/geometry';
import { useFlowAnimationClock } from '@/components/flow/motion';
import { PanelCard } from '@/components/panel/PanelCard';
import { STRUCTURE_FLOW_COLOR, STRUCTURE_LINE_COLOR } from '@/components/panel/panelColors';
import { FLOW_LINE_WIDTH, PanelFlowPath } from '@/components/panel/PanelFlowPath';
import { PanelPortPicture } from '@/components/panel/PanelPortPicture';
import { PanelRequestState } from '@/components/panel/PanelRequestState';
import { TwoLineLabel } from '@/components/panel/TwoLineLabel';
import { FittingText } from '@/components/ui/FittingText';
import { useLetterScale } from '@/components/ui/letterScale';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { getPanelType, getPortName, panelMetric, panelPortReading, panelPorts, type ValidPort } from '@/models/panel/panel';
import type { usePanelContacts, usePanelPorts } from '@/queries/panel';
import {
  CIRCUIT_CONTACT_SIZE,
  cutAtContacts,
  getCircuitContact,
  getCircuitFlows,
  getCircuitPort,
  panelCircuitLayout,
  type CircuitContact,
  type CircuitNode,
} from './circuit';
import { ContactSymbol, symbolColors } from './ContactSymbol';

const EMISSION_MS = 3000;
/**
 * Used for the pictures and also in the row height of the drawing, so a change here moves the
 * whole layout.
 */
const PICTURE = 35;
const NAME_COLOR = '#D6DDE8';

/**
 * Holds the whole query results rather than their data, because the sections also hand them to
 * PanelRequestState.
 */
export type PanelLive = {
  ports: ReturnType<typeof usePanelPorts>;
  contacts: ReturnType<typeof usePanelContacts>;
  /** False while the panel is offline: old readings are no present ones. */
  canDisplayData: boolean;
};

/** The panel's circuit: what hangs where, which contactor is closed, and where energy runs. */
export function PanelCircuit({ availableHeight, ...live }: PanelLive & { availableHeight: number }) {
  const { t } = useTranslation();
  // Stays 0 until the first layout pass. The drawing is not mounted before that, as its geometry
  // is computed from a real width.
  const [width, setWidth] = useState(0);
  // A first estimate, replaced once the lower part has been measured. The drawing gets
  // availableHeight less this and less the 12 of gap between them: with 600 available, the first
  // limit is 600 - 180 - 12 = 408.
  const [belowHeight, setBelowHeight] = useState(180);
  const own = (key: string) => t(`device-v2.smartPanel.current.${key}`);
  const { ports, canDisplayData } = live;
  // Keeps only ports with a flow power above 0. A null reading counts as 0 and drops out, and an
  // offline panel gives an empty list, so the request state below shows its empty form instead of
  // old supplies.
  const supplies = canDisplayData ? panelPorts(ports.data).filter((port) => (panelPortReading(port).flowPower ?? 0) > 0) : [];
  return (
    <View style={{ gap: 12 }} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      {width > 0 && <Drawing {...live} width={width} heightLimit={availableHeight - belowHeight - 12} />}
      <View style={{ gap: 12 }} onLayout={({ nativeEvent }) => setBelowHeight(nativeEvent.layout.height)}>
        <View style={{ flexDirection: 'row', justifyContent: 'center', gap: 12 }}>
          {(['open', 'closed'] as const).map((state) => (
            <PanelCard key={state}>
              <View style={{ flexDirection: 'row', alignItems: 'center', gap: 6, paddingHorizontal: 12, paddingVertical: 4 }}>
                <ContactSymbol state={state} width={24} height={26} />
                <Text kind="label" color={symbolColors[state]}>
                  {own(state === 'open' ? 'contactOpen' : 'contactClosed')}
                </Text>
              </View>
            </PanelCard>
          ))}
        </View>
        <Text role="heading" aria-level={2} strong>
          {own('supplyItems')}
        </Text>
        <PanelRequestState query={ports} empty={supplies.length === 0} minHeight={88}>
          <ScrollView horizontal tabIndex={0} showsHorizontalScrollIndicator={false} contentContainerStyle={{ gap: 8 }}>
            {supplies.map((port) => (
              <Supply key={port.portId} port={port} />
            ))}
          </ScrollView>
        </PanelRequestState>
      </View>
    </View>
  );
}

/**
 * Appears only for ports that passed the filter above, so the power printed here is above 0 and
 * needs no sign handling.
 */
function Supply({ port }: { port: ValidPort }) {
  const { t } = useTranslation();
  const { flowPower, unit } = panelPortReading(port);
  return (
    <PanelCard style={{ width: 84 }}>
      <View style={{ minHeight: 96, alignItems: 'center', justifyContent: 'center', gap: 4, padding: 6 }}>
        <PanelPortPicture type={getPanelType(port.portDeviceType)} size={PICTURE} />
        <TwoLineLabel text={getPortName(port, t)} fontSize={12} minimumFontSize={10} lineHeight={15} color={NAME_COLOR} />
        <FittingText strong figures fontSize={13} minimumFontSize={9} lineHeight={17}>
          {`${panelMetric(flowPower)} ${unit}`}
        </FittingText>
      </View>
    </PanelCard>
  );
}

/**
 * Expects a width above 0, which the caller ensures. The height of the result comes from the
 * layout, not from heightLimit itself.
 */
function Drawing({ width, heightLimit, canDisplayData, ...live }: PanelLive & { width: number; heightLimit: number }) {
  const { t } = useTranslation();
  const isFocused = useIsFocused();
  const letterScale = useLetterScale();
  // Room for one port box: the picture, 18 for its padding (12), gap (4) and borders (2), and a
  // label that grows with the reader's letter size. At scale 1 this is 35 + 18 + 34 = 87; at 1.3
  // the label needs 44.2, rounded up to 45, which gives 98. Change it together with the styles in
  // NodeBox.
  const rowHeight = PICTURE + 18 + Math.ceil(34 * letterScale);
  // The top and bottom rows get the same height, the one NodeBox is later drawn with, so lines and
  // boxes agree on where a box ends.
  const layout = panelCircuitLayout(width, rowHeight, rowHeight, heightLimit);
  const { bus, branches, fixedBranches, contacts } = layout;
  const data = { ports: live.ports.data, contacts: live.contacts.data, canDisplayData };
  // Needs the finished layout, since each flow carries points to run along. A flow's phase below
  // is its branch's index divided by 7, so index 2 starts about 0.29 into the cycle and the
  // branches do not pulse in step. The index comes from the branches rather than the flows, so a
  // flow keeps its phase when others start or stop.
  const { flows, isBusLive } = getCircuitFlows(layout, data);
  // The clock is active only while the screen is in focus and something flows, so no animation
  // runs behind another page or on an idle panel.
  const clock = useFlowAnimationClock(isFocused && flows.length > 0);
  const busColor = isBusLive ? STRUCTURE_FLOW_COLOR : colors.text;
  // One branch can yield several pieces, hence flatMap. The cuts are made at the contactors, where
  // the symbols are placed later.
  const lines = [...fixedBranches, ...branches].flatMap(({ points }) => cutAtContacts(points, contacts));
  const box = (node: CircuitNode, top: number) => <NodeBox key={node.id} node={node} top={top} height={rowHeight} {...data} />;
  // Later children lie on top: lines and bus first, then the moving flows, the bus label, the
  // boxes and the contactors. The line layer takes no touches and is hidden from screen readers,
  // as it carries no text.
  return (
    <View style={{ height: layout.height }}>
      <View pointerEvents="none" aria-hidden style={StyleSheet.absoluteFill}>
        <Svg width="100%" height="100%">
          {lines.map((points, index) => (
            <Path
              key={index}
              d={toPathData(roundPolyline(points))}
              fill="none"
              stroke={STRUCTURE_LINE_COLOR}
              strokeOpacity={0.86}
              strokeWidth={FLOW_LINE_WIDTH}
              strokeLinecap="round"
            />
          ))}
          <Path d={toPathData(bus)} stroke={busColor} strokeWidth={2 * FLOW_LINE_WIDTH} strokeLinecap="round" />
        </Svg>
        {flows.map(({ id, points, power }) => (
          <PanelFlowPath
            key={id}
            points={points}
            clock={clock}
            phase={branches.findIndex((branch) => branch.id === id) / 7}
            power={power}
            emissionInterval={EMISSION_MS}
          />
        ))}
      </View>
      <Text
        fontSize={12}
        lineHeight={16}
        color={isBusLive ? STRUCTURE_FLOW_COLOR : NAME_COLOR}
        textAlign="center"
        style={{ position: 'absolute', left: bus[0].x, width: bus[1].x - bus[0].x, top: bus[0].y - 26 }}
      >
        {t('device-v2.smartPanel.current.bus')}
      </Text>
      {layout.topNodes.map((node) => box(node, 0))}
      {layout.bottomNodes.map((node) => box(node, layout.bottomTop))}
      {contacts.map((contact) => (
        <Contact key={contact.code} {...contact} width={width} {...data} />
      ))}
    </View>
  );
}

/**
 * Ports and contacts stay unknown here because the helpers from the circuit module take the raw
 * query data.
 */
type Data = { ports: unknown; contacts: unknown; canDisplayData: boolean };

/**
 * The box is drawn even when no port is found for the node, so the circuit keeps its shape while
 * data is missing. Offline it is dimmed to half opacity.
 */
function NodeBox({ node, top, height, ports, canDisplayData }: Data & { node: CircuitNode; top: number; height: number }) {
  const { t } = useTranslation();
  const port = getCircuitPort(node.id, ports);
  return (
    <View
      style={{
        position: 'absolute',
        left: node.left,
        top,
        width: node.width,
        height,
        alignItems: 'center',
        justifyContent: 'center',
        gap: 4,
        padding: 6,
        borderRadius: 12,
        borderWidth: 1,
        borderColor: colors.line,
        backgroundColor: colors.card,
        opacity: canDisplayData ? 1 : 0.5,
      }}
    >
      <PanelPortPicture type={getPanelType(port?.portDeviceType)} size={PICTURE} />
      <TwoLineLabel text={getPortName(port, t)} fontSize={12} minimumFontSize={10} lineHeight={16} color={NAME_COLOR} />
    </View>
  );
}

/**
 * x and y are the centre of the symbol, so half its size is taken off for the left and top edges.
 * The code label is positioned absolutely and therefore cannot push the symbol off its line.
 */
function Contact({ code, x, y, width, ...data }: Data & CircuitContact & { width: number }) {
  const { t } = useTranslation();
  const state = getCircuitContact(code, data);
  const size = CIRCUIT_CONTACT_SIZE;
  // The label may be at most 45 wide and must end 8 before the right edge. On a drawing 360 wide,
  // x = 300 leaves 52 and is capped at 45, while x = 320 leaves 32. KM3.1 has a further cap of a
  // fifth of the width less 20, which takes effect below a width of 325: at 300 it allows 40.
  const room = Math.min(45, width - x - 8, code === 'KM3.1' ? 0.2 * width - 20 : Infinity);
  // Read out together with the code by screen readers, since the symbol itself is hidden from them
  // and would otherwise tell the state by shape and colour alone.
  const stateText = state === 'unknown' ? DEVICE_EMPTY_TEXT : t(`device-v2.smartPanel.switch.${state}`);
  return (
    <View accessible aria-label={`${code}, ${stateText}`} style={{ position: 'absolute', left: x - size.width / 2, top: y - size.height / 2 }}>
      <View style={{ width: size.width, height: size.height, alignItems: 'center', justifyContent: 'center' }}>
        {state === 'unknown' ? <Text kind="label">{DEVICE_EMPTY_TEXT}</Text> : <ContactSymbol state={state} width={size.width} height={size.height} />}
      </View>
      <FittingText
        fontSize={12}
        minimumFontSize={8}
        lineHeight={16}
        color={NAME_COLOR}
        style={{
          position: 'absolute',
          left: size.width / 2 + (code === 'QS1' ? 4 : 8),
          top: 8,
          width: room,
          maxWidth: room,
        }}
      >
        {code}
      </FittingText>
    </View>
  );
}
