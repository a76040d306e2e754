import { useTranslation } from 'react-i18next';
import Heatmap from '@/components/charts/Heatmap';
import { formatNowKey, shiftDayKey, toStartEnd } from '@/lib/siteTime';
import { toChargingHeatmap } from '@/models/statistics/chargingHeatmap';
import { requireAccepted } from '@/services/answers';
import { listStorageEleTimeMap } from '@/services/api/statistics';
import { useUser } from '@/stores/useUser';
import { useChartAnswer } from '../useChartAnswer';
import { useIsWide } from '../useIsWide';
import { ViewerFrame } from '../ViewerFrame';

/** The last seven days. */
export function ChargingHeatmapView() {
  const { t } = useTranslation();
  const { site, siteTimezone } = useUser();
  const hoursPerColumn = useIsWide() ? 1 : 2;
  const homeId = site?.containerId ?? '';
  const today = formatNowKey('day', siteTimezone);
  const { answer, isLoading } = useChartAnswer('getChargingHeatmap', [homeId, today, siteTimezone ?? 'phone', hoursPerColumn], async () => {
    const { startTime, endTime } = toStartEnd('hour', shiftDayKey(today, -6), today, siteTimezone);
    const data = requireAccepted(await listStorageEleTimeMap({ startTime, endTime, homeId, hourMergeCount: hoursPerColumn }));
    return toChargingHeatmap(data, today, hoursPerColumn, siteTimezone);
  });
  const week = answer ?? toChargingHeatmap([], today, hoursPerColumn, siteTimezone);
  return <ViewerFrame title={t('fullscreen.chargeHeatmap')}>{(height) => <Heatmap {...week} height={height} forceLoading={isLoading} />}</ViewerFrame>;
}
