/*
 * Shows the charging heat map up to today, where today is taken from the site's clock. The width
 * of the screen decides how many hours share a column.
 */
import { useTranslation } from 'react-i18next';
import Heatmap from '@/components/charts/Heatmap';
import { useIsWide } from '@/hooks/useIsWide';
import { formatNowKey } from '@/lib/siteTime';
import { toChargingHeatmap } from '@/models/statistics/chargingHeatmap';
import { useChargingHeatmap } from '@/queries/statistics';
import { useSelectedSiteId } from '@/stores/site';
import { useUser } from '@/stores/useUser';
import { ViewerFrame } from '../ViewerFrame';

/** The last seven days. */
export function ChargingHeatmapView() {
  const { t } = useTranslation();
  const siteId = useSelectedSiteId();
  const { siteTimezone: timeZone } = useUser();
  const hoursPerColumn = useIsWide() ? 1 : 2;
  // Worked out with each render, so the first render after midnight at the site moves on to the
  // new day.
  const lastDay = formatNowKey('day', timeZone);
  const week = useChargingHeatmap({ siteId, lastDay, hoursPerColumn, timeZone });
  return (
    <ViewerFrame of={week} title={t('fullscreen.chargeHeatmap')}>
      {(height) => <Heatmap {...(week.last ?? toChargingHeatmap([], lastDay, hoursPerColumn, timeZone))} height={height} forceLoading={week.isLoading} />}
    </ViewerFrame>
  );
}
