import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { EnergyBarsChart, type EnergyBars } from '@/components/energyCharts/EnergyBarsChart';
import { loadEnergyDualStats, loadEnergyStats, toEnergySeries } from '@/models/statistics/energyBars';
import { energyTabs } from '@/models/statistics/cardParams';
import { PeriodControls } from '@/components/chartControls/PeriodControls';
import { PillChoice } from '@/components/chartControls/PillChoice';
import { useChartFilters } from '@/hooks/useChartFilters';
import { useStatistics } from '../useStatistics';
import { ViewerFrame } from '../ViewerFrame';

export function EnergyView() {
  const { t } = useTranslation();
  const { statsFilters, setStats } = useChartFilters();
  const tab = statsFilters.energyTab;
  const { answer, isLoading, retry } = useStatistics(
    'getEnergyStats',
    'energy',
    async (query, signal): Promise<EnergyBars> => {
      const load = tab === 'grid' || tab === 'storage' ? loadEnergyDualStats : loadEnergyStats;
      return { tab, series: await load(tab, query, signal) };
    },
    tab,
  );

  // The last tab's chart, under its own names, stays until the new one is there; another time starts empty.
  const range = statsFilters.energyParams;
  const [kept, setKept] = useState({ answer, range });
  if (answer && (answer !== kept.answer || range !== kept.range)) setKept({ answer, range });
  const previous = isLoading && kept.range === range ? kept.answer : undefined;
  const shown = answer ?? previous;

  return (
    <ViewerFrame
      retry={retry}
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
      {(height) => <EnergyBarsChart data={shown ?? { tab, series: toEnergySeries([], 'hour') }} height={height} isLoading={isLoading && !shown} />}
    </ViewerFrame>
  );
}
