import { useTranslation } from 'react-i18next';
import { EditFieldPage } from './EditFieldPage';

export function EditPhonePage() {
  const { t } = useTranslation();
  return (
    <EditFieldPage field="phone" title={t('user.mobile')} placeholder={t('validation.enterPhone')} initial={({ phone }) => phone} keyboardType="phone-pad" />
  );
}
