import { useTranslation } from 'react-i18next';
import { LegalPage } from './LegalPage';
import { PrivacyPolicyContent } from './PrivacyPolicyContent';

export function PrivacyPolicyPage() {
  const { t } = useTranslation();
  return (
    <LegalPage title={t('agreements.policy')}>
      <PrivacyPolicyContent />
    </LegalPage>
  );
}
