/*
 * Fills the shared resource page with the video guides: their texts and the function that picks
 * their addresses.
 */
import { useTranslation } from 'react-i18next';
import { ResourcePage } from './ResourcePage';
import { normalizeVideos } from './resources';

export function OperationGuidePage() {
  const { t } = useTranslation();
  return (
    <ResourcePage
      title={t('操作指南')}
      failureText={t('操作指南加载失败')}
      emptyText={t('暂无视频教程内容')}
      getAddresses={normalizeVideos}
      testID="guide-webview"
    />
  );
}
