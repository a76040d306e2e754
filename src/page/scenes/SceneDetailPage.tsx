import { useTranslation } from 'react-i18next';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Icon } from '@/components/ui/Icon';
import { LoadState } from '@/components/ui/LoadState';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { useAction } from '@/hooks/useAction';
import { useLeavePage } from '@/hooks/useLeavePage';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { resolveSceneFormIcon } from '@/models/scenes/sceneCards';
import { sceneDetailToDraft } from '@/models/scenes/sceneDrafts';
import { sceneTemplateByTypeOrName } from '@/models/scenes/sceneTemplates';
import { runScene, useSceneDetail } from '@/queries/scenes';
import { showToast } from '@/stores/toast';
import { ActionCard } from './ActionCard';
import { useSceneParams } from './sceneRoute';

/** What a scene does, and the button that runs it. */
export function SceneDetailPage() {
  const { t } = useTranslation();
  const leavePage = useLeavePage();
  const { homeId: siteId, sceneId = '', ...params } = useSceneParams();
  const detail = useSceneDetail(siteId, sceneId);
  const { data } = detail;
  const { sceneItems, ...stored } = sceneDetailToDraft(data);
  const name = data ? stored.sceneName : (params.sceneName ?? '');
  const type = data ? (stored.sceneType ?? '') : (params.sceneType ?? '');
  const icon = resolveSceneFormIcon(params.sceneCategory, type, sceneTemplateByTypeOrName(type, name || sceneId).icon);
  const run = useAction(() => runScene(siteId, sceneId), {
    of: sceneId,
    failureText: 'scene.executeFailed',
    onDone(outcome) {
      if (outcome === 'notConfigured') return showToast(t('scene.noActionConfig'), { type: 'error', duration: 2000 });
      showToast(t('scene.executeSuccess'), { type: 'success', duration: 2000 });
      leavePage();
    },
  });
  return (
    <Screen
      title={t('scene.sceneDetail')}
      footer={
        <Button
          label={t(run.isBusy ? 'scene.sceneExecuting' : 'scene.executeScene')}
          busy={run.isBusy}
          disabled={!siteId || !sceneId || detail.state === 'loading'}
          onPress={() => void run.run()}
        />
      }
    >
      <Card style={{ alignItems: 'center', gap: 12 }}>
        <Icon name={icon} size={56} color={colors.pictogram} />
        <Text strong textAlign="center">
          {name || DEVICE_EMPTY_TEXT}
        </Text>
      </Card>
      <LoadState of={detail}>
        <Text role="heading" aria-level={2} strong>
          {t('scene.executeActions', { count: sceneItems.length })}
        </Text>
        {sceneItems.length === 0 && <Text tone="secondary">{t('scene.noActionConfig')}</Text>}
        {sceneItems.map((item, index) => (
          <ActionCard key={`${item.id} ${index}`} item={item} />
        ))}
      </LoadState>
    </Screen>
  );
}
