/*
 * Compares the energy used by a site's loads over one period, as rows with a figure and a bar. The
 * parent owns the period: the slider only reports a new one, which comes back as a prop and leads
 * to a new query. Figures and asset flags go through getElectricityRows, and LoadRow scales each
 * bar against the largest row. A site without rows gets no card.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { GradientMaterialIcon } from '@/components/energyCard/GradientMaterialIcon';
import { OverviewCard } from '@/components/energyCard/OverviewCard';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { convertEnergy } from '@/models/statistics/energyUnits';
import { energyOverviewPeriods, type EnergyOverviewPeriod } from '@/models/statistics/generation';
import { useLoadMonitor } from '@/queries/energy';
import { EnergyPeriodSlider } from '../EnergyPeriodSlider';
import { getElectricityRows, type ChargerAsset, type ElectricityMonitorRow } from './electricityRows';

type Props = {
  homeId: string;
  period: EnergyOverviewPeriod;
  onPeriodChange: (period: EnergyOverviewPeriod) => void;
  /**
   * This and the next two props are gathered by the rest parameter and passed on to
   * getElectricityRows, as a further prop would be unless it is taken out by name.
   */
  hasSmartPanelAsset: boolean;
  hasMeterAsset: boolean;
  chargingPileAssets: ChargerAsset[];
};

/** Bars compare what they stand for, whatever unit each figure has. */
const getKilowattHours = ({ value = 0, unit }: Pick<ElectricityMonitorRow, 'value' | 'unit'>) => convertEnergy(value, unit, 'kWh');

/** How much the site's loads used over a period, side by side. */
export function ElectricityMonitorCard({ homeId, period, onPeriodChange, ...assets }: Props) {
  const { t } = useTranslation();
  // The spinner takes the height that the list last had, so the card doesn't jump when the period
  // changes; 120 serves until a list has been laid out.
  const [listHeight, setListHeight] = useState(120);
  // The empty default lets the rows be worked out before any figures have arrived.
  const { data: figures = {}, state } = useLoadMonitor(homeId, period);
  const rows = getElectricityRows(figures, { period, ...assets }, t);
  // This return has to stay below the hooks, which React needs to run in the same order on each
  // render.
  if (rows.length === 0) return null;
  // Compared in kWh, so rows of 500 Wh and 2 kWh give a largest of 2 and bars of 25% and 100%.
  const largest = Math.max(0, ...rows.map(getKilowattHours));

  return (
    <OverviewCard title={t('device-v2.energyOverview.electricityMonitor')}>
      <EnergyPeriodSlider
        value={period}
        options={energyOverviewPeriods.map((key) => ({ key, label: t(`device-v2.energyOverview.period.${key}`) }))}
        onChange={onPeriodChange}
      />
      {state === 'loading' ? (
        <View role="status" aria-label={t('common.loading')} style={{ height: listHeight, alignItems: 'center', justifyContent: 'center' }}>
          <CupertinoActivityIndicator color={colors.highlight} />
        </View>
      ) : (
        <View style={{ gap: 13 }} onLayout={({ nativeEvent }) => setListHeight(nativeEvent.layout.height)}>
          {rows.map((row) => (
            <LoadRow key={row.key} row={row} largest={largest} />
          ))}
        </View>
      )}
    </OverviewCard>
  );
}

function LoadRow({ row: { icon, label, value, unit }, largest }: { row: ElectricityMonitorRow; largest: number }) {
  // A missing value counts as 0 for the bar, although the text shows the placeholder for it.
  const energy = getKilowattHours({ value, unit });
  // Checking for a positive energy first avoids 0 / 0 when nothing was used, and keeps negative
  // figures from giving a negative width.
  const share = energy > 0 ? (energy / largest) * 100 : 0;
  const text = value === undefined ? DEVICE_EMPTY_TEXT : `${value.toLocaleString(undefined, { maximumFractionDigits: 2 })} ${unit}`;
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 13 }}>
      <GradientMaterialIcon name={icon} />
      <View style={{ flex: 1, gap: 6 }}>
        <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
          <Text fontSize={13} lineHeight={18} color="#DDE2E8" numberOfLines={1} flex={1}>
            {label}
          </Text>
          <Text strong figures fontSize={13} lineHeight={18} textAlign="right">
            {text}
          </Text>
        </View>
        <View style={{ height: 6, borderRadius: 3, overflow: 'hidden', backgroundColor: 'rgba(255,255,255,0.08)' }}>
          <View style={{ width: `${share}%`, height: 6, borderRadius: 3, backgroundColor: '#3491FF' }} />
        </View>
      </View>
    </View>
  );
}
