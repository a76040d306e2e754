/*
 * Shows the live powers as small cards laid over the house picture, placed in percent of their
 * container. Each card reads the same HomeFlowData and hands its power to Amount, which shows a
 * placeholder while the powers are awaited and otherwise text sized to fit. Numbers lose their
 * sign on the way, so the grid and storage cards tell the direction by label, arrow and colour.
 * Cards let touches through, except the storage card when it is given an onPress.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View, type ViewStyle } from 'react-native';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { readLeadingNumber } from '@/lib/text';
import { formatFlowMetric, parseFlowNumber, type HomeFlowData } from '../flow';
import { AwaitedText } from '../AwaitedText';
import { FLOW_COLOR } from './FlowLines';

/**
 * Amber marks power that leaves the house, sold to the grid or put into the battery; FLOW_COLOR
 * marks power that comes from either.
 */
const AMBER = '#f59e0b';
const LABEL = 'rgba(255,255,255,0.7)';

const surface: ViewStyle = {
  position: 'absolute',
  paddingHorizontal: 6,
  paddingVertical: 6,
  borderRadius: 12,
  borderWidth: 1,
  borderColor: 'rgba(255,255,255,0.1)',
  backgroundColor: 'rgba(24,32,44,0.72)',
};

/** Long figures take smaller digits: none is ever cut. The cards keep their place in the picture, so the phone's letter size doesn't change them. */
const getFigureSize = (text: string, room: number) => Math.min(18, Math.floor(room / (0.59 * text.length)));

/** `room`: the card's inner width on the narrowest phone. */
function Amount({ isAwaited, value, unit, room = 92 }: { isAwaited?: boolean; value: unknown; unit?: string | null; room?: number }) {
  // Returns before formatting, so an awaited power shows the placeholder and not '--'.
  if (isAwaited) return <AwaitedText width={52} height={16} />;
  const metric = formatFlowMetric(value, unit);
  // A missing value has an empty unit, and the trim leaves a bare '--'. The text is never empty,
  // so getFigureSize can't divide by zero. With a room of 71, '123.4 kW' has 8 characters and gets
  // size 15; '4.7 kW' stays at the cap of 18.
  const text = `${metric.value} ${metric.unit}`.trim();
  return (
    <Text strong figures fontSize={getFigureSize(text, room)} lineHeight={22} numberOfLines={1} allowFontScaling={false}>
      {text}
    </Text>
  );
}

type LabelProps = { icon?: IconName; text: string; arrow?: 'up' | 'down' | null; color?: string };

/**
 * The colour applies to the arrow alone; icon and text keep the label colour.
 */
function Label({ icon, text, arrow, color }: LabelProps) {
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 1 }}>
      {icon && <Icon name={icon} size={11} color={LABEL} />}
      <Text fontSize={10} lineHeight={14} flexShrink={1} allowFontScaling={false} color={LABEL}>
        {text}
      </Text>
      {arrow ? <Icon name={arrow === 'down' ? 'arrow-down' : 'arrow-up'} size={12} color={color} /> : null}
    </View>
  );
}

/**
 * Touches pass through to whatever lies beneath. The card's own style comes last and can override
 * the shared surface.
 */
const Card = ({ style, children }: { style: ViewStyle; children: ReactNode }) => (
  <View pointerEvents="none" style={[surface, style]}>
    {children}
  </View>
);

type Props = { data: HomeFlowData };

/** Above the roof: what else supplies the house, and the sun. */
export function SupplyCard({ data }: Props) {
  const { t } = useTranslation();
  return (
    <Card style={{ left: '22%', top: '1%', width: '30%', gap: 4 }}>
      <View>
        <Amount isAwaited={data.isAwaited} value={data.otherSupplyKw} unit={data.otherSupplyUnit} />
        <Label icon="lightning-bolt" text={t('home.energyFlow.otherSupply')} />
      </View>
      <View>
        <Amount isAwaited={data.isAwaited} value={data.pvPowerKw} unit={data.pvPowerUnit} />
        <Label icon="solar-panel" text={t('home.energyFlow.pv')} />
      </View>
    </Card>
  );
}

/**
 * Builds on the surface directly because it needs onLayout, which Card doesn't take. It reports
 * its lower edge, measured from the top of its parent, on mount and whenever its layout changes,
 * so onBottom should cope with repeated calls.
 */
export function GridCard({ data, hasBox, onBottom }: Props & { hasBox: boolean; onBottom: (bottom: number) => void }) {
  const { t } = useTranslation();
  // Only the size of the power counts here. Which way it flows comes from gridDirection, so a
  // power of -2.5 and one of 2.5 read the same.
  const isFlowing = parseFlowNumber(data.gridOutputKw) > 0;
  const isPurchase = data.gridDirection === 'forward';
  const text = !isFlowing ? 'home.energyFlow.grid' : isPurchase ? 'home.energyFlow.gridInput' : 'home.energyFlow.gridOutput';
  return (
    <View
      pointerEvents="none"
      onLayout={({ nativeEvent: { layout } }) => onBottom(layout.y + layout.height)}
      style={[surface, { right: hasBox ? '12.7%' : '17%', top: '1%', width: '30%' }]}
    >
      <Amount isAwaited={data.isAwaited} value={data.gridOutputKw} unit={data.gridOutputUnit} />
      <Label icon="transmission-tower" text={t(text)} arrow={isFlowing ? (isPurchase ? 'down' : 'up') : null} color={isPurchase ? FLOW_COLOR : AMBER} />
    </View>
  );
}

/**
 * A load only ever takes power, so there is no arrow; with no width set, the card grows with its
 * content.
 */
export function LoadCard({ data }: Props) {
  const { t } = useTranslation();
  return (
    <Card style={{ left: '10%', top: '80%' }}>
      <Amount isAwaited={data.isAwaited} value={data.loadPowerKw} unit={data.loadPowerUnit} />
      <Label icon="home-lightning-bolt-outline" text={t('home.energyFlow.load')} />
    </Card>
  );
}

export function ChargerCard({ data }: Props) {
  const { t } = useTranslation();
  // Missing hours come back with an empty unit, which drops the whole line below; a duration of 0
  // still shows as '0 h'.
  const time = formatFlowMetric(data.chargingPileHours, data.chargingPileHoursUnit, 'h');
  return (
    <Card style={{ right: '2%', bottom: '41%', minWidth: '19%', maxWidth: '24%' }}>
      <Amount isAwaited={data.isAwaited} value={data.chargingPilePowerKw} unit={data.chargingPilePowerUnit} room={71} />
      <Label icon="ev-station" text={t('home.energyFlow.chargingPile')} />
      {time.unit ? <Label icon="clock-outline" text={`${time.value} ${time.unit}`} /> : null}
    </Card>
  );
}

/**
 * No unit is passed, so a number without one would read as kW. toHomeFlowData sets this power to
 * null, which shows as '--'.
 */
export function GeneratorCard({ data }: Props) {
  const { t } = useTranslation();
  return (
    <Card style={{ right: '2%', bottom: '2%', maxWidth: '20%' }}>
      <Amount isAwaited={data.isAwaited} value={data.dieselPowerKw} room={56} />
      <Label text={t('home.energyFlow.dieselGenerator')} />
    </Card>
  );
}

export function StorageCard({ data, hasGenerator, onPress }: Props & { hasGenerator: boolean; onPress?: () => void }) {
  const { t } = useTranslation();
  // At zero the label is the neutral one and the arrow goes, whatever storageDirection still holds
  // from before.
  const isFlowing = parseFlowNumber(data.storagePowerKw) > 0;
  const isCharging = data.storageDirection === 'forward';
  const state = t(!isFlowing ? 'home.energyFlow.storage' : isCharging ? 'home.energyFlow.storageCharging' : 'home.energyFlow.storageDischarging');
  // Serves both the bar and the text, so the two agree: 84 fills 84% of the bar, and 120 is held
  // at 100.
  const percent = Math.min(100, parseFlowNumber(data.storageSocPercent));
  // An unknown charge must not read as an empty battery, so the text is '--' and not 0%.
  const charge = readLeadingNumber(data.storageSocPercent) === undefined ? '--' : `${percent}%`;
  // Moves left when a generator is there, to make room for the generator's card in the lower right
  // corner.
  const style: ViewStyle = { ...surface, left: hasGenerator ? '40%' : '44%', bottom: '2%', minWidth: 80 };
  const content = (
    <>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 5 }}>
        <Icon name="battery" size={13} color={LABEL} />
        <View style={{ width: 60, height: 4, borderRadius: 2, backgroundColor: 'rgba(255,255,255,0.2)' }}>
          <View style={{ width: `${percent}%`, height: 4, borderRadius: 2, backgroundColor: '#3b82f6' }} />
        </View>
        <Text figures fontSize={11} lineHeight={14} allowFontScaling={false} color="#7FB4FF">
          {charge}
        </Text>
      </View>
      <Amount isAwaited={data.isAwaited} value={data.storagePowerKw} unit={data.storagePowerUnit} />
      <Label text={state} arrow={isFlowing ? (isCharging ? 'down' : 'up') : null} color={isCharging ? AMBER : FLOW_COLOR} />
    </>
  );
  // Without a handler the card lets touches through like the others. Both branches share one
  // style, so the card doesn't shift when a link arrives.
  if (!onPress) {
    return (
      <View pointerEvents="none" style={style}>
        {content}
      </View>
    );
  }
  return (
    <Touchable onPress={onPress} style={style}>
      {content}
    </Touchable>
  );
}
