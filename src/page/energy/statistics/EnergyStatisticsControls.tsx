/*
 * Draws the period slider and two tinted boxes with the period's totals. It keeps no state: the
 * slider reports a choice to the parent, and the totals are read from the stats passed in. The
 * compact flag turns the column of slider and totals into one row of two equal halves and tightens
 * the boxes.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { FittingText } from '@/components/ui/FittingText';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { EnergyPeriodSlider } from '../EnergyPeriodSlider';
import { energyOverviewPeriods, type EnergyOverviewPeriod, type GenerationStats } from '@/models/statistics/generation';

/**
 * Only undefined gives the placeholder; a total of 0 is shown as a number. At most two decimals
 * remain, so 1234.567 reads 1,234.57 in US English. The separators follow the runtime's default
 * locale.
 */
const formatTotal = (total: number | undefined) => (total === undefined ? DEVICE_EMPTY_TEXT : total.toLocaleString(undefined, { maximumFractionDigits: 2 }));

type Props = {
  period: EnergyOverviewPeriod;
  onPeriodChange: (period: EnergyOverviewPeriod) => void;
  stats: GenerationStats;
  /** One row, for wide and low screens. */
  compact?: boolean;
};

/** The period to choose, and the totals of the chosen one. */
export default function EnergyStatisticsControls({ period, onPeriodChange, stats, compact = false }: Props) {
  const { t } = useTranslation();
  // The period's key is part of the translation key, so each new period needs a text under that
  // name.
  const options = energyOverviewPeriods.map((key) => ({ key, label: t(`device-v2.energyOverview.period.${key}`) }));
  // What both boxes share, spread into each of them.
  const total = { unit: stats.unit, compact };
  return (
    <View style={compact ? { flexDirection: 'row', alignItems: 'center', gap: 12 } : { gap: 14 }}>
      <View style={compact && { flex: 1 }}>
        <EnergyPeriodSlider value={period} options={options} onChange={onPeriodChange} />
      </View>
      <View style={[{ flexDirection: 'row', gap: 12 }, compact && { flex: 1 }]}>
        <Total {...total} icon="solar-power" color="#2CE091" tint="44,224,145" label={t('device-v2.energyOverview.pvGeneration')} value={stats.pvTotal} />
        <Total
          {...total}
          icon="transmission-tower"
          color="#3491FF"
          tint="52,145,255"
          label={t('device-v2.energyOverview.gridPurchase')}
          value={stats.gridPurchaseTotal}
        />
      </View>
    </View>
  );
}

/**
 * The same colour has to be given twice, since the border and the ground need it with an alpha:
 * hex 2C, E0, 91 is 44, 224, 145. Change color and tint together.
 */
type TotalProps = { icon: IconName; color: string; /** The colour's channels. */ tint: string; label: string; value?: number; unit: string; compact: boolean };

/**
 * Each box takes an equal share of the row. In a narrow one the label may shrink to size 9 and the
 * figure to size 10, while the unit keeps its size.
 */
function Total({ icon, color, tint, label, value, unit, compact }: TotalProps) {
  return (
    <View
      style={{
        flex: 1,
        gap: compact ? 3 : 6,
        paddingHorizontal: compact ? 8 : 10,
        paddingVertical: compact ? 6 : 10,
        borderRadius: 14,
        borderWidth: 1,
        borderColor: `rgba(${tint},0.18)`,
        backgroundColor: `rgba(${tint},0.07)`,
      }}
    >
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 6 }}>
        <Icon name={icon} size={18} color={color} />
        <FittingText color="#AEB7C4" fontSize={12} minimumFontSize={9} lineHeight={16} flexShrink={1}>
          {label}
        </FittingText>
      </View>
      <View style={{ flexDirection: 'row', alignItems: 'baseline', gap: 4 }}>
        <FittingText strong figures fontSize={compact ? 16 : 18} minimumFontSize={10} lineHeight={22} flexShrink={1}>
          {formatTotal(value)}
        </FittingText>
        <Text fontSize={11} lineHeight={14} color="#8F99A6">
          {unit}
        </Text>
      </View>
    </View>
  );
}
