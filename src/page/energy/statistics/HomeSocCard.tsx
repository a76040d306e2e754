/*
 * Shows the battery's charge as a card, with a button to the full screen chart. The query's state
 * decides the body: a failure shows the notice in place of the chart, while loading still draws
 * the chart with its loading flag set.
 */
import { useTranslation } from 'react-i18next';
import { LoadState } from '@/components/ui/LoadState';
import { OverviewCard } from '@/components/energyCard/OverviewCard';
import { useHomeSoc } from '@/queries/energy';
import { FullScreenButton } from './FullScreenButton';
import { HomeSocChart } from './HomeSocChart';

/** The battery's charge over the last 24 hours. */
export default function HomeSocCard({ homeId }: { homeId: string }) {
  const { t } = useTranslation();
  const soc = useHomeSoc(homeId);
  return (
    <OverviewCard title={t('device-v2.energyOverview.batterySoc')} headerRight={<FullScreenButton card="homeSoc" siteId={homeId} />}>
      {soc.state === 'failed' ? <LoadState of={soc} /> : <HomeSocChart data={soc.data} height={230} isLoading={soc.state === 'loading'} />}
    </OverviewCard>
  );
}
