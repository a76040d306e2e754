/*
 * Shows the picture of the panel's inside with its live state on top, and below it a list of the
 * ports and their devices. Contact states become lamps within the SVG and also the label for
 * screen readers, so both tell the same. The port names are ordinary texts laid over the SVG,
 * which is why the card measures its own width.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import Svg, { Rect } from 'react-native-svg';
import { PanelCard } from '@/components/panel/PanelCard';
import { PanelRequestState } from '@/components/panel/PanelRequestState';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { toDeviceDisplayText } from '@/lib/displayText';
import { findContact, getContactState, panelPorts, type PanelPhase } from '@/models/panel/panel';
import type { PanelLive } from './PanelCircuit';
import { DI_MARKERS, MARKER_SIZE, PORT_MARKERS, STRUCTURE_SIZE } from './structure';
import { StructurePicture } from './StructurePicture';

/**
 * Has no entry for 'unknown': a contactor whose state isn't known gets no lamp, and the dark
 * socket in the picture stays visible.
 */
const lamps = { closed: '#29C976', open: '#F04444' } as const;
/**
 * Half of it is taken off a marker's x, which centres the port's name on the marker.
 */
const LABEL_WIDTH = 24;

/** The inside of the panel, with a lamp on each contactor, and what hangs on its ports. */
export function StructureDiagramCard({ ports, contacts, canDisplayData, phase = 'single' }: PanelLive & { phase?: PanelPhase }) {
  const { t } = useTranslation();
  const [width, setWidth] = useState(0);
  // Turns units of the picture into laid-out pixels for the port names; the lamps don't need it,
  // as the SVG scales them. At half the picture's width, a marker at x 100 gives 100 * 0.5 - 12 =
  // 38 as the left edge.
  const scale = width / STRUCTURE_SIZE.width;
  const rows = panelPorts(ports.data).sort((a, b) => a.portId.localeCompare(b.portId));
  // When the data may not be displayed, even a contact that was read counts as unknown.
  const states = DI_MARKERS[phase].map((marker) => ({
    ...marker,
    state: canDisplayData ? getContactState(findContact(contacts.data, marker.diCode)) : 'unknown',
  }));
  const label = states.map(({ diCode, state }) => `${diCode} ${state === 'unknown' ? '--' : t(`device-v2.smartPanel.switch.${state}`)}`).join(', ');
  // The names wait for a width above 0, or they would all pile up at the left edge first. The list
  // runs in two columns, so the first two entries have no line above them, and a last entry left
  // alone grows over the full row.
  return (
    <PanelCard>
      <View
        role="img"
        aria-label={label}
        style={{ aspectRatio: STRUCTURE_SIZE.width / STRUCTURE_SIZE.height }}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      >
        <Svg width="100%" height="100%" viewBox={`0 0 ${STRUCTURE_SIZE.width} ${STRUCTURE_SIZE.height}`}>
          <StructurePicture phase={phase} />
          {states.map(
            ({ diCode, x, y, state }) => state !== 'unknown' && <Rect key={diCode} x={x} y={y} width={MARKER_SIZE} height={MARKER_SIZE} fill={lamps[state]} />,
          )}
        </Svg>
        {width > 0 &&
          PORT_MARKERS.map(({ portId, x, y }) => (
            <Text
              key={portId}
              strong
              fontSize={10}
              lineHeight={12}
              textAlign="center"
              color={canDisplayData ? '#1C5AA3' : '#5C6470'}
              style={{ position: 'absolute', left: x * scale - LABEL_WIDTH / 2, top: y * scale, width: LABEL_WIDTH }}
            >
              {portId}
            </Text>
          ))}
      </View>
      <PanelRequestState query={ports} empty={rows.length === 0}>
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', paddingHorizontal: 16, paddingVertical: 8 }}>
          {rows.map(({ portId, portDeviceTypeName }, index) => (
            <View
              key={portId}
              style={{
                flexGrow: 1,
                width: '50%',
                minHeight: 48,
                justifyContent: 'center',
                paddingVertical: 12,
                paddingRight: 8,
                borderTopWidth: index < 2 ? 0 : 1,
                borderColor: colors.line,
              }}
            >
              <Text kind="label" lineHeight={20}>
                {`${portId} ${toDeviceDisplayText(portDeviceTypeName)}`}
              </Text>
            </View>
          ))}
        </View>
      </PanelRequestState>
    </PanelCard>
  );
}
