/*
 * Fills the shared resource page with the user manuals: their texts and the function that picks
 * their addresses.
 */
import { useTranslation } from 'react-i18next';
import { ResourcePage } from './ResourcePage';
import { normalizeManuals } from './resources';

export function UserManualPage() {
  const { t } = useTranslation();
  return (
    <ResourcePage
      title={t('用户手册')}
      failureText={t('用户手册加载失败')}
      emptyText={t('暂无用户手册内容')}
      getAddresses={normalizeManuals}
      testID="manual-webview"
    />
  );
}
