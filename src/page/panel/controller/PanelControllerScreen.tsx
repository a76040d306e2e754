/*
 * Puts the controller tab under an AppHeader on the page background; the panel comes from
 * usePanelRoute and goes straight to the tab, which does the loading.
 */
import { useTranslation } from 'react-i18next';
import { AppHeader } from '@/components/ui/AppHeader';
import { PageBackground } from '@/components/ui/PageBackground';
import { usePanelRoute } from '../usePanelRoute';
import { SmartPanelRoruTab } from './SmartPanelRoruTab';

/** The panel's controller as a page of its own. */
export function PanelControllerScreen() {
  const { t } = useTranslation();
  return (
    <PageBackground>
      <AppHeader title={t('device-v2.smartPanel.title')} />
      <SmartPanelRoruTab panel={usePanelRoute()} />
    </PageBackground>
  );
}
