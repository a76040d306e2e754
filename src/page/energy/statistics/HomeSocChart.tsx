import { useTranslation } from 'react-i18next';
import LineChart from '@/components/charts/LineChart';
import { percentAxis } from '@/components/energyCharts/axes';
import { createEmptyHomeSocChartData, type HomeSocChartData } from '@/models/statistics/homeSoc';

/** The series of each state, in the order of the legend: standby, charging, discharging. */
const SERIES_OF_STATE = [2, 0, 1];

const nothing = createEmptyHomeSocChartData();

/** The battery's charge; the colour tells what the battery did. */
export function HomeSocChart({ data = nothing, height, isLoading }: { data?: HomeSocChartData; height: number; isLoading: boolean }) {
  const { t } = useTranslation();
  const getOwner = (point: number) => SERIES_OF_STATE[data.states[point] ?? -1] ?? null;
  const toSeries = (name: string, color: string, values: (number | null)[]) =>
    ({ name, color, data: values, areaData: values, axis: 'left', areaOpacity: 0.22 }) as const;
  return (
    <LineChart
      height={height}
      times={data.times}
      series={[
        toSeries(t('storage.charging'), '#6CE087', data.charging),
        toSeries(t('storage.discharging'), '#3b82f6', data.discharging),
        toSeries(t('storage.standby'), '#9ca3af', data.standby),
      ]}
      {...percentAxis}
      unitLeft={data.unit}
      showAxisUnits={false}
      segmentOwner={getOwner}
      // No piece of the curve begins at its last point.
      tooltipItemFilter={(series, point) => point === data.times.length - 1 || series === getOwner(point)}
      forceLoading={isLoading}
    />
  );
}
