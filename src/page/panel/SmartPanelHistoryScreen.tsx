import { useTranslation } from 'react-i18next';
import { AppHeader } from '@/components/ui/AppHeader';
import { PageBackground } from '@/components/ui/PageBackground';
import { SmartPanelHistoryTab } from './SmartPanelHistoryTab';
import { usePanelRoute } from './usePanelRoute';

/** The log of the panel's strategies as a page of its own. */
export function SmartPanelHistoryScreen() {
  const { t } = useTranslation();
  return (
    <PageBackground>
      <AppHeader title={t('device-v2.smartPanel.history.title')} />
      <SmartPanelHistoryTab {...usePanelRoute()} />
    </PageBackground>
  );
}
