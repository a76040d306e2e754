import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { Pressable, View, type ViewStyle } from 'react-native';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { isMissing } from '@/lib/text';
import { formatFlowMetric, parseFlowNumber, type FlowDirection } from '@/models/home/flow';
import type { Figure } from '@/services/api/home';

const FLOW = '#16E1A0';
const AMBER = '#f59e0b';

function Amount({ value, unit, defaultUnit }: { value: unknown; unit?: string | null; defaultUnit?: string }) {
  const metric = formatFlowMetric(value, unit, defaultUnit);
  return (
    <Text strong figures fontSize={17} lineHeight={21} numberOfLines={1} color="#FFFFFF">
      {metric.value}
      {metric.unit ? (
        <Text fontSize={12} lineHeight={21} color="rgba(255,255,255,0.8)">
          {` ${metric.unit}`}
        </Text>
      ) : null}
    </Text>
  );
}

function Label({ icon, text, arrow, color }: { icon: IconName; text: string; arrow?: 'up' | 'down' | null; color?: string }) {
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 3 }}>
      <Icon name={icon} size={13} color="rgba(255,255,255,0.75)" />
      <Text fontSize={11} lineHeight={14} numberOfLines={1} flexShrink={1} color="rgba(255,255,255,0.75)">
        {text}
      </Text>
      {arrow ? <Icon name={arrow === 'down' ? 'arrow-down' : 'arrow-up'} size={13} color={color} /> : null}
    </View>
  );
}

export function FlowCard({ style, children, onPress, label }: { style: ViewStyle; children: ReactNode; onPress?: () => void; label?: string }) {
  const surface: ViewStyle = {
    position: 'absolute',
    paddingHorizontal: 7,
    paddingVertical: 6,
    borderRadius: 12,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.1)',
    backgroundColor: 'rgba(24,32,44,0.78)',
  };
  if (!onPress) {
    return (
      <View pointerEvents="none" style={[surface, style]}>
        {children}
      </View>
    );
  }
  return (
    <Pressable role="button" aria-label={label} hitSlop={8} onPress={onPress} style={({ pressed }) => [surface, style, { opacity: pressed ? 0.75 : 1 }]}>
      {children}
    </Pressable>
  );
}

type Power = { value: Figure | undefined; unit?: string | null };

export function SupplyContent({ pv, other }: { pv: Power; other: Power }) {
  const { t } = useTranslation();
  const hasOther = other.value !== null && other.value !== undefined && other.value !== '';
  return (
    <View style={{ gap: 6 }}>
      <View>
        <Amount {...pv} />
        <Label icon="solar-panel" text={t('home.energyFlow.pv')} />
      </View>
      {hasOther && (
        <View>
          <Amount {...other} />
          <Label icon="lightning-bolt" text={t('home.energyFlow.otherSupply')} />
        </View>
      )}
    </View>
  );
}

export function GridContent({ power, direction }: { power: Power; direction: FlowDirection }) {
  const { t } = useTranslation();
  const isFlowing = parseFlowNumber(power.value) > 0;
  const isPurchase = direction === 'forward';
  const text = !isFlowing ? 'home.energyFlow.grid' : isPurchase ? 'home.energyFlow.gridInput' : 'home.energyFlow.gridOutput';
  return (
    <>
      <Amount {...power} />
      <Label icon="transmission-tower" text={t(text)} arrow={isFlowing ? (isPurchase ? 'down' : 'up') : null} color={isPurchase ? FLOW : AMBER} />
    </>
  );
}

export function LoadContent({ power }: { power: Power }) {
  const { t } = useTranslation();
  return (
    <>
      <Amount {...power} />
      <Label icon="home-lightning-bolt-outline" text={t('home.energyFlow.load')} />
    </>
  );
}

export function ChargerContent({ power, duration }: { power: Power; duration: Power }) {
  const { t } = useTranslation();
  const time = formatFlowMetric(duration.value, duration.unit, 'h');
  return (
    <>
      <Amount {...power} />
      <Label icon="ev-station" text={t('home.energyFlow.chargingPile')} />
      {time.unit ? <Label icon="clock-outline" text={`${time.value} ${time.unit}`} /> : null}
    </>
  );
}

export function StorageContent({ power, direction, soc }: { power: Power; direction: FlowDirection; soc: Figure | undefined }) {
  const { t } = useTranslation();
  const isFlowing = parseFlowNumber(power.value) > 0;
  const isCharging = direction === 'forward';
  const text = !isFlowing ? 'home.energyFlow.storage' : isCharging ? 'home.energyFlow.storageCharging' : 'home.energyFlow.storageDischarging';
  const percent = Math.min(100, parseFlowNumber(soc));
  return (
    <>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 6 }}>
        <View style={{ width: 56, height: 4, borderRadius: 2, backgroundColor: 'rgba(255,255,255,0.2)' }}>
          <View style={{ width: `${percent}%`, height: 4, borderRadius: 2, backgroundColor: '#3b82f6' }} />
        </View>
        <Text figures fontSize={11} lineHeight={14} color="#7FB4FF">
          {isMissing(soc) ? '--' : `${percent}%`}
        </Text>
      </View>
      <Amount {...power} />
      <Label icon="battery" text={t(text)} arrow={isFlowing ? (isCharging ? 'down' : 'up') : null} color={isCharging ? AMBER : FLOW} />
    </>
  );
}
