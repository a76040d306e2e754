import { useTranslation } from 'react-i18next';
import Heatmap from '@/components/charts/Heatmap';
import { formatNowKey } from '@/lib/siteTime';
import { loadChargingHeatmap, toChargingHeatmap } from '@/models/statistics/chargingHeatmap';
import { useUser } from '@/stores/useUser';
import { useChartAnswer } from '../useChartAnswer';
import { useIsWide } from '@/hooks/useIsWide';
import { ViewerFrame } from '../ViewerFrame';

/** The last seven days. */
export function ChargingHeatmapView() {
  const { t } = useTranslation();
  const { site, siteTimezone } = useUser();
  const hoursPerColumn = useIsWide() ? 1 : 2;
  const homeId = site?.containerId ?? '';
  const today = formatNowKey('day', siteTimezone);
  const { answer, isLoading, retry } = useChartAnswer('getChargingHeatmap', [homeId, today, siteTimezone ?? 'phone', hoursPerColumn], (signal) =>
    loadChargingHeatmap({ lastDay: today, hoursPerColumn, homeId, timeZone: siteTimezone }, signal),
  );
  const week = answer ?? toChargingHeatmap([], today, hoursPerColumn, siteTimezone);
  return (
    <ViewerFrame retry={retry} title={t('fullscreen.chargeHeatmap')}>
      {(height) => <Heatmap {...week} height={height} forceLoading={isLoading} />}
    </ViewerFrame>
  );
}
