/*
 * Draws the home's energy picture: solar, grid, storage and load around a hub, joined by lines
 * along which arrowheads move. Raw powers go through `getDiagramFlow`, which gives each line its
 * direction, colour and pace, while the texts beside the nodes come ready-made from the props. One
 * clock drives all the heads and is enabled only when some flow is active. Everything is laid out
 * in the fixed coordinates of `CANVAS` and scaled down as a whole on narrow windows.
 */
import { memo, useMemo, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { useWindowDimensions, View, type ViewStyle } from 'react-native';
import Svg, { Line, Polygon } from 'react-native-svg';
import { FlowDot } from '@/components/flow/FlowDot';
import { useFlowAnimationClock, type FlowClock } from '@/components/flow/motion';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { toText } from '@/lib/text';
import type { Figure } from '@/services/api/home';
import { CANVAS, getChargeText, getDiagramFlow, getHeadLine, HEAD_PHASES, MARGIN, type DiagramFlow } from './diagram';

const INACTIVE = '#6B7280';
const RING = 66;
const HEAD_SIDE = 10;
/**
 * Tip and back are measured from the centre of an equilateral triangle of side 10: 10 / √3 =
 * 5.7735 and half of that, 2.8868. The head therefore turns about its own centre; a new
 * `HEAD_SIDE` needs both worked out again.
 */
const HEAD_TIP = 5.7735;
const HEAD_BACK = 2.8868;

/**
 * The `Raw` powers decide direction, activity and pace; they are not printed. The matching texts
 * are printed and decide nothing, so both have to come from the same reading to agree.
 */
type HomeEnergyFlow2DProps = {
  pvPowerRaw?: Figure;
  gridPowerRaw?: Figure;
  storagePowerRaw?: Figure;
  loadPowerRaw?: Figure;
  pvPowerKw?: string;
  otherSupplyPower?: Figure;
  gridEnergyKWh?: string;
  storagePowerKw?: string;
  storageSocPercent?: Figure;
  loadPowerKw?: string;
  animationEnabled?: boolean;
};

/** Four nodes around a hub, and the energy between them. */
export const HomeEnergyFlow2D = memo(function HomeEnergyFlow2D({ animationEnabled = true, ...values }: HomeEnergyFlow2DProps) {
  const { t } = useTranslation();
  const { width } = useWindowDimensions();
  // Shrinks but never enlarges: a window 320 wide gives about 0.84, and one of 380 or more gives
  // 1.
  const scale = Math.min(1, width / CANVAS.width);
  const pv = getDiagramFlow('pv', values.pvPowerRaw);
  const grid = getDiagramFlow('grid', values.gridPowerRaw);
  const storage = getDiagramFlow('storage', values.storagePowerRaw);
  const load = getDiagramFlow('load', values.loadPowerRaw);
  // An unknown power is null and loses its line altogether. A power of zero stays in the list and
  // keeps a grey line without heads.
  const flows = Object.entries({ pv, grid, storage, load }).filter((entry): entry is [string, DiagramFlow] => entry[1] !== null);
  // With no active flow there is nothing to move, so the clock is not enabled even if animation is
  // allowed.
  const clock = useFlowAnimationClock(animationEnabled && flows.some(([, { isActive }]) => isActive));
  const hasOther = toText(values.otherSupplyPower) !== '';

  // A transform doesn't change the space a view takes in the layout, so the outer view is given
  // the scaled size, and the origin at the top left keeps the drawing inside it. The direction is
  // part of the key of the heads, so a flow that turns round mounts new ones instead of moving the
  // old ones to another line. The hub has no power of its own and lights up when at least one flow
  // is active.
  return (
    <View style={{ marginTop: 4, width: CANVAS.width * scale, height: CANVAS.height * scale }}>
      <View style={{ ...CANVAS, transform: [{ scale }], transformOrigin: 'top left' }}>
        <Svg {...CANVAS} style={{ position: 'absolute' }}>
          {flows.map(([name, { line, color, isActive }]) => (
            <Line key={name} {...line} strokeWidth={2.4} stroke={isActive ? color : INACTIVE} strokeOpacity={isActive ? 0.55 : 0.3} />
          ))}
        </Svg>
        {flows.map(([name, flow]) => flow.isActive && <Heads key={`${name}${flow.direction}`} flow={flow} clock={clock} />)}

        <Node place={{ left: 153, top: 0, flexDirection: 'row', gap: 7 }} icon="solar-power-variant-outline" color="#10B981" isActive={pv?.isActive}>
          <View style={{ minWidth: 86, justifyContent: 'center' }}>
            <Label text={t('home.labels.pv')} />
            <Value text={values.pvPowerKw || '-'} />
            {hasOther && <Label text={t('home.labels.otherSupply')} />}
            {hasOther && <Value text={toText(values.otherSupplyPower)} />}
          </View>
        </Node>
        <Node place={{ left: 0, top: 150 }} icon="transmission-tower" color="#EAB308" isActive={grid?.isActive}>
          <FlowLabel flow={grid} idle="home.labels.grid" forward="home.labels.gridPurchase" reverse="home.labels.gridSell" />
          <Value text={values.gridEnergyKWh || '-'} />
        </Node>
        <Node place={{ left: 146, top: 150 }} icon="flash" color="#ff7600" isActive={flows.some(([, { isActive }]) => isActive)} />
        <Node place={{ right: 0, top: 150 }} icon="battery-high" color="#10B981" isActive={storage?.isActive} note={getChargeText(values.storageSocPercent)}>
          <FlowLabel flow={storage} idle="home.labels.storage" forward="home.labels.storageCharging" reverse="home.labels.storageDischarging" />
          <Value text={values.storagePowerKw || '-'} />
        </Node>
        <Node place={{ left: 146, bottom: 0 }} icon="speedometer" color="#00caff" isActive={load?.isActive}>
          <Label text={t('home.labels.load')} />
          {values.loadPowerKw ? <Value text={values.loadPowerKw} /> : null}
        </Node>
      </View>
    </View>
  );
});

function Heads({ flow: { line, color, period }, clock }: { flow: DiagramFlow; clock: FlowClock }) {
  // The line is one of the constant objects in `diagram.ts`, so its identity holds between renders
  // and the path is built again only when the flow takes another line.
  const way = useMemo(() => getHeadLine(line), [line]);
  // The triangle is drawn pointing right, which is angle 0. As y grows downwards on the screen, a
  // line running down gives a quarter turn clockwise and the head points down.
  const angle = Math.atan2(line.y2 - line.y1, line.x2 - line.x1);
  const half = HEAD_SIDE / 2;
  // The box is twice the side of the head and shifted back by half its own size, so the triangle's
  // centre lies at the dot's origin and its corners stay inside at any angle. `MARGIN` is also the
  // length by which `getHeadLine` extends the path at each end.
  return HEAD_PHASES.map((phase) => (
    <FlowDot key={phase} line={way} clock={clock} period={period} phase={phase} fade={MARGIN}>
      <View style={{ position: 'absolute', top: -HEAD_SIDE, left: -HEAD_SIDE, transform: [{ rotate: `${angle}rad` }] }}>
        <Svg width={2 * HEAD_SIDE} height={2 * HEAD_SIDE} viewBox={`${-HEAD_SIDE} ${-HEAD_SIDE} ${2 * HEAD_SIDE} ${2 * HEAD_SIDE}`}>
          <Polygon points={`${HEAD_TIP},0 ${-HEAD_BACK},${-half} ${-HEAD_BACK},${half}`} fill={color} />
        </Svg>
      </View>
    </FlowDot>
  ));
}

/**
 * `isActive` may be undefined because an unknown flow has none; the node then counts as inactive.
 */
type NodeProps = { place: ViewStyle; icon: IconName; color: string; isActive?: boolean; note?: string; children?: ReactNode };

/**
 * The place is spread last, so it can replace the defaults: the solar node sets a row and a wider
 * gap to put its texts beside the ring. A note inside the ring makes the icon smaller, 28 instead
 * of 32, to leave it room.
 */
function Node({ place, icon, color, isActive = false, note, children }: NodeProps) {
  return (
    <View style={{ position: 'absolute', minWidth: 78, gap: 2, alignItems: 'center', ...place }}>
      <View
        style={{
          width: RING,
          height: RING,
          borderRadius: RING / 2,
          borderWidth: 2,
          borderColor: isActive ? color : INACTIVE,
          backgroundColor: 'rgba(17,24,39,0.82)',
          alignItems: 'center',
          justifyContent: 'center',
        }}
      >
        <Icon name={icon} size={note ? 28 : 32} color="#E5E7EB" />
        {note ? (
          <Text fontSize={10} lineHeight={12}>
            {note}
          </Text>
        ) : null}
      </View>
      {children}
    </View>
  );
}

/**
 * Without an arrow the label still ends in an icon, a chevron in the colour of the text.
 */
function Label({ text, arrow }: { text: string; arrow?: { icon: IconName; color: string } }) {
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center' }}>
      <Text kind="caption" color="#D1D5DB">
        {text}
      </Text>
      <Icon name={arrow?.icon ?? 'chevron-right'} size={14} color={arrow?.color ?? '#D1D5DB'} />
    </View>
  );
}

/**
 * The three names are translation keys, not texts. An unknown flow and one of zero both take the
 * idle key. A grid power of -3 is active and forward, so it reads as a purchase with an arrow
 * down.
 */
function FlowLabel({ flow, idle, forward, reverse }: { flow: DiagramFlow | null; idle: string; forward: string; reverse: string }) {
  const { t } = useTranslation();
  if (!flow?.isActive) return <Label text={t(idle)} />;
  return flow.direction === 'forward' ? (
    <Label text={t(forward)} arrow={{ icon: 'arrow-down', color: '#10B981' }} />
  ) : (
    <Label text={t(reverse)} arrow={{ icon: 'arrow-up', color: '#ff7600' }} />
  );
}

const Value = ({ text }: { text: string }) => (
  <Text kind="label" strong figures color="#F3F4F6">
    {text}
  </Text>
);
