import { useTranslation } from 'react-i18next';
import { PageHeader } from '@/components/devicePage/PageHeader';
import { PageBackground } from '@/components/ui/PageBackground';
import { SmartPanelHistoryTab } from './SmartPanelHistoryTab';
import { usePanelRequest } from './usePanelRequest';

/** The log of the panel's strategies as a page of its own. */
export function SmartPanelHistoryScreen() {
  const { t } = useTranslation();
  return (
    <PageBackground>
      <PageHeader title={t('device-v2.smartPanel.history.title')} titleNumberOfLines={2} backgroundColor="transparent" />
      <SmartPanelHistoryTab {...usePanelRequest()} />
    </PageBackground>
  );
}
