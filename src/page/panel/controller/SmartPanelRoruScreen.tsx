/*
 * Shows the controller tab on the page background under a transparent PageHeader whose title may
 * run to two lines; the page keeps no state of its own.
 */
import { useTranslation } from 'react-i18next';
import { PageHeader } from '@/components/devicePage/PageHeader';
import { PageBackground } from '@/components/ui/PageBackground';
import { usePanelRequest } from '../usePanelRequest';
import { SmartPanelRoruTab } from './SmartPanelRoruTab';

/** The panel's controller as a page of its own. */
export function SmartPanelRoruScreen() {
  const { t } = useTranslation();
  return (
    <PageBackground>
      <PageHeader title={t('device-v2.smartPanel.title')} titleNumberOfLines={2} backgroundColor="transparent" />
      <SmartPanelRoruTab request={usePanelRequest()} />
    </PageBackground>
  );
}
