import { useTranslation } from 'react-i18next';
import { OverviewCard } from '../OverviewCard';
import { FullScreenButton } from './FullScreenButton';
import { HomeSocChart } from './HomeSocChart';
import { useHomeSoc } from './useHomeSoc';

type Props = {
  homeId: string;
  /** Every change reads again. */
  refreshToken?: number;
};

/** The battery's charge over the last 24 hours. */
export default function HomeSocCard({ homeId, refreshToken = 0 }: Props) {
  const { t } = useTranslation();
  const { data, isLoading } = useHomeSoc(homeId, refreshToken);
  return (
    <OverviewCard title={t('device-v2.energyOverview.batterySoc')} headerRight={<FullScreenButton card="homeSoc" homeId={homeId} />}>
      <HomeSocChart data={data} height={230} isLoading={isLoading} />
    </OverviewCard>
  );
}
