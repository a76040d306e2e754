import { useTranslation } from 'react-i18next';
import { EditFieldPage } from './EditFieldPage';

export function EditEmailPage() {
  const { t } = useTranslation();
  return (
    <EditFieldPage
      field="email"
      title={t('user.email')}
      placeholder={t('emailPush.receiverPlaceholder')}
      initial={({ email }) => email}
      keyboardType="email-address"
    />
  );
}
