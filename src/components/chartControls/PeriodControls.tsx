/*
 * Puts a date picker beside a drop-down for the kind of period, both bound to one statistics
 * filter. Values are read from the shared chart filters and changes are written back there, so a
 * new kind of period also reaches the date picker.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { useChartFilters, type PeriodFilter } from '@/hooks/useChartFilters';
import { periods } from '@/models/statistics/cardParams';
import { useLetterScale } from '../ui/letterScale';
import { SelectControl } from './SelectControl';
import { ChartDatePicker } from './ChartDatePicker';

/** The time that a statistics chart covers, and the kind of period. */
export function PeriodControls({ filter }: { filter: PeriodFilter }) {
  const { t } = useTranslation();
  const { statsFilters, choosePeriod, chooseRange } = useChartFilters();
  // The keys are built from the filter's name: "ef" reads efPeriod here and efParams below.
  const period = statsFilters[`${filter}Period`];
  const items = periods.map((value) => ({ value, label: t(`stats.${value}`) }));
  // The items are built anew for each render, so changing a label leaves the shared periods alone.
  // An empty translation keeps the usual label.
  if (filter === 'ef') items[0]!.label = t('stats.sankeyHour') || items[0]!.label;
  return (
    // Large letters leave the day no room beside the kind of period.
    <View style={{ flexDirection: 'row', flexWrap: useLetterScale() > 1 ? 'wrap' : 'nowrap', alignItems: 'center', justifyContent: 'space-between' }}>
      <ChartDatePicker period={period} value={statsFilters[`${filter}Params`]} onChangeMs={(range) => chooseRange(filter, range)} />
      <SelectControl
        value={period}
        items={items}
        selectLabel={t('stats.selectTimeType')}
        onValueChange={(value) => choosePeriod(filter, periods.find((key) => key === value) ?? period)}
      />
    </View>
  );
}
