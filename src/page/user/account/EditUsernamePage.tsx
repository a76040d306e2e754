import { useTranslation } from 'react-i18next';
import { EditFieldPage } from './EditFieldPage';
import { MAX_USERNAME_LENGTH } from './profileFields';

export function EditUsernamePage() {
  const { t } = useTranslation();
  return (
    <EditFieldPage
      field="name"
      title={t('user.userName')}
      placeholder={t('login.username')}
      initial={({ username }) => username}
      maxLength={MAX_USERNAME_LENGTH}
    />
  );
}
