import { useTranslation } from 'react-i18next';
import { HomeSocChart } from '@/page/energy/statistics/HomeSocChart';
import { useHomeSoc } from '@/page/energy/statistics/useHomeSoc';
import { ViewerFrame } from '../ViewerFrame';

export function HomeSocView({ homeId }: { homeId: string }) {
  const { t } = useTranslation();
  const { data, state, refresh } = useHomeSoc(homeId);
  return (
    <ViewerFrame title={`${t('devices.battery')}  ${t('devices.soc')}`} retry={state === 'failed' ? () => void refresh() : undefined}>
      {(height) => <HomeSocChart data={data} height={height} isLoading={state === 'loading'} />}
    </ViewerFrame>
  );
}
