/*
 * Shows energy bars for the chosen tab and period. Both live in the shared filters: the pills
 * write the tab, the period controls work on the 'energy' filter, and the question is built from
 * the two. Until there is an answer, empty bars for the same tab are drawn.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { PeriodControls } from '@/components/chartControls/PeriodControls';
import { PillChoice } from '@/components/chartControls/PillChoice';
import { EnergyBarsChart } from '@/components/energyCharts/EnergyBarsChart';
import { useChartFilters } from '@/hooks/useChartFilters';
import { energyTabs } from '@/models/statistics/cardParams';
import { toEnergyBars } from '@/models/statistics/energyBars';
import { useEnergyBars } from '@/queries/statistics';
import { ViewerFrame } from '../ViewerFrame';

export function EnergyView() {
  const { t } = useTranslation();
  const { statsFilters, setStats, getChart } = useChartFilters();
  const tab = statsFilters.energyTab;
  // The tab is part of the question, unlike a mere change of look, so another tab can bring a new
  // request.
  const energy = useEnergyBars(tab, getChart('energy'));
  return (
    <ViewerFrame
      of={energy}
      title={t('fullscreen.energyStatistics')}
      controls={
        <View style={{ gap: 8 }}>
          <PillChoice
            look="pills"
            value={tab}
            options={energyTabs.map((key) => ({ key, label: t(`stats.labels.${key}`) }))}
            onChange={(energyTab) => setStats({ energyTab })}
          />
          <PeriodControls filter="energy" />
        </View>
      }
    >
      {(height) => <EnergyBarsChart data={energy.last ?? toEnergyBars(tab, [], 'hour')} height={height} isLoading={energy.isLoading} />}
    </ViewerFrame>
  );
}
