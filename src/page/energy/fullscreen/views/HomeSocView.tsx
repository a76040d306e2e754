import { useTranslation } from 'react-i18next';
import { HomeSocChart } from '@/page/energy/statistics/HomeSocChart';
import { useHomeSoc } from '@/page/energy/statistics/useHomeSoc';
import { useRefreshes } from '../useChartAnswer';
import { ViewerFrame } from '../ViewerFrame';

export function HomeSocView({ homeId }: { homeId: string }) {
  const { t } = useTranslation();
  const { isActive, refreshToken } = useRefreshes();
  const { data, isLoading } = useHomeSoc(isActive ? homeId : '', refreshToken);
  return (
    <ViewerFrame title={`${t('devices.battery')}  ${t('devices.soc')}`}>
      {(height) => <HomeSocChart data={data} height={height} isLoading={isLoading} />}
    </ViewerFrame>
  );
}
