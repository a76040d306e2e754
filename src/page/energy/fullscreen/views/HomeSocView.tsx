/*
 * Shows the battery's charge full screen. One query result serves twice: ViewerFrame takes it
 * whole, and the chart takes its data, which may be undefined since HomeSocChart has its own
 * default.
 */
import { useTranslation } from 'react-i18next';
import { HomeSocChart } from '@/page/energy/statistics/HomeSocChart';
import { useHomeSoc } from '@/queries/energy';
import { ViewerFrame } from '../ViewerFrame';

export function HomeSocView({ siteId }: { siteId: string }) {
  const { t } = useTranslation();
  const soc = useHomeSoc(siteId);
  return (
    <ViewerFrame title={`${t('devices.battery')}  ${t('devices.soc')}`} of={soc}>
      {(height) => <HomeSocChart data={soc.data} height={height} isLoading={soc.state === 'loading'} />}
    </ViewerFrame>
  );
}
