import { useTranslation } from 'react-i18next';
import { LegalPage } from './LegalPage';
import { UserProtocolContent } from './UserProtocolContent';

export function UserProtocolPage() {
  const { t } = useTranslation('user-protocol');
  return (
    <LegalPage title={t('title')}>
      <UserProtocolContent />
    </LegalPage>
  );
}
