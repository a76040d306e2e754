import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Pressable, ScrollView, View } from 'react-native';
import { useDebounced, useDebouncedCallback } from '@/hooks/navigation';
import { SceneLatestLogBar } from '@/components/scene/SceneLatestLogBar';
import { SceneShortcutCard } from '@/components/scene/SceneShortcutCard';
import { Card } from '@/components/ui/Card';
import { ConfirmModal } from '@/components/ui/ConfirmModal';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import type { Zone } from '@/lib/siteTime';
import { isSceneNotConfiguredError, isSecurityScene, type SceneCardItem } from '@/models/scenes/sceneCards';
import type { SceneLatestLog } from '@/models/scenes/sceneRuns';
import { executeScene } from '@/services/api/scenes';
import { getFailureText, ServiceRefusal } from '@/services/answers';
import { RequestError, type ApiEnvelope } from '@/services/request';
import { showToast } from '@/stores/toast';

/** A run takes a moment; its outcome is asked for once more. */
const OUTCOME_MS = 3000;

type Props = {
  siteId: string;
  /** Null while they are unknown. */
  scenes: SceneCardItem[] | null;
  latestLog: SceneLatestLog | null;
  siteTimezone: Zone;
  onRun: () => void;
  onOutcome: () => void;
};

export function ScenesSection({ siteId, scenes, latestLog, siteTimezone, onRun, onOutcome }: Props) {
  const { t } = useTranslation();
  const navigate = useDebounced();
  const [running, setRunning] = useState('');
  const [notConfigured, setNotConfigured] = useState<SceneCardItem | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const run = useDebouncedCallback(async (scene: SceneCardItem) => {
    if (running || !scene.sceneId) return;
    setRunning(scene.id);
    try {
      const { code, msg, data } = await executeScene({ homeId: siteId, sceneId: scene.sceneId });
      if (String(code) !== '200' || Number(data) !== 1) {
        if (isSceneNotConfiguredError(msg, code)) setNotConfigured(scene);
        else throw new ServiceRefusal(msg);
        return;
      }
      showToast(t('scene.executeSuccess'), { type: 'success', duration: 2000 });
      onRun();
      clearTimeout(timer.current);
      timer.current = setTimeout(onOutcome, OUTCOME_MS);
    } catch (error) {
      const answer = error instanceof RequestError ? (error.data as ApiEnvelope | undefined) : undefined;
      if (isSceneNotConfiguredError(answer?.msg, answer?.code)) setNotConfigured(scene);
      else showToast(getFailureText(error, t('scene.executeFailed')), { type: 'error', duration: 2000 });
    } finally {
      setRunning('');
    }
  }, 1000);

  function configure(scene: SceneCardItem) {
    setNotConfigured(null);
    const sceneCategory = isSecurityScene(scene.sceneCategory) ? 'security' : 'smart_home';
    navigate({ pathname: '/page/scene/scene-form', params: { mode: 'edit', sceneId: scene.sceneId, homeId: siteId, sceneCategory } });
  }

  return (
    <Card style={{ gap: 12 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center' }}>
        <Text strong flex={1}>
          {t('home.smartScenes')}
        </Text>
        <Pressable
          role="link"
          hitSlop={12}
          onPress={() => navigate('/page/scene/scene-config?tab=home')}
          style={({ pressed }) => ({ flexDirection: 'row', alignItems: 'center', opacity: pressed ? 0.6 : 1 })}
        >
          <Text kind="label" tone="secondary">
            {t('home.viewAll')}
          </Text>
          <Icon name="chevron-right" size={18} color="#8E96A3" />
        </Pressable>
      </View>
      {scenes && scenes.length > 0 && (
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          scrollEnabled={!running}
          style={{ marginHorizontal: -16 }}
          contentContainerStyle={{ paddingHorizontal: 16 }}
        >
          {scenes.map((scene, index) => (
            <SceneShortcutCard
              key={scene.id}
              scene={scene}
              busy={running === scene.id}
              onPress={() => run(scene)}
              style={index === scenes.length - 1 ? { marginRight: 0 } : undefined}
            />
          ))}
        </ScrollView>
      )}
      {scenes && scenes.length === 0 && (
        <Pressable
          role="button"
          onPress={() => navigate('/page/scene/scene-form')}
          style={({ pressed }) => ({
            minHeight: 96,
            alignItems: 'center',
            justifyContent: 'center',
            gap: 8,
            borderRadius: 12,
            backgroundColor: 'rgba(255,255,255,0.04)',
            opacity: pressed ? 0.7 : 1,
          })}
        >
          <Icon name="plus" size={28} color="#8FB8E8" />
          <Text kind="label" tone="secondary">
            {t('home.emptyNoScene')}
          </Text>
        </Pressable>
      )}
      {!scenes && (
        <Text kind="label" tone="secondary">
          {t('common.loadFailed')}
        </Text>
      )}
      <SceneLatestLogBar log={latestLog} siteTimezone={siteTimezone} marginTop={0} />
      <ConfirmModal
        dataTarget={notConfigured}
        setDataTarget={setNotConfigured}
        handleConfirm={configure}
        title={t('scene.noActionTitle')}
        description={t('scene.noActionMessage')}
        confirmText={t('scene.configureScene')}
        cancelText={t('common.cancel')}
      />
    </Card>
  );
}
