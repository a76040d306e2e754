/*
 * Runs a scene on request and returns what the caller has to render: the id of the running card
 * and a dialog. `useAction` carries out the request and tells whether it is busy; its outcome
 * leads either to a success toast or to the question whether to configure the scene.
 */
import { useNavigation } from 'expo-router';
import { useState, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ConfirmModal } from '@/components/ui/ConfirmModal';
import { useDebounced } from '@/hooks/navigation';
import { useAction } from '@/hooks/useAction';
import { toSceneCategory, type SceneCardItem } from '@/models/scenes/sceneCards';
import { runScene } from '@/queries/scenes';
import { showToast } from '@/stores/toast';

/** Runs a site's scenes, one at a time; a scene without actions leads to its form. */
export function useSceneRun(siteId: string): { run: (scene: SceneCardItem) => void; runningId: string; question: ReactNode } {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const navigate = useDebounced();
  // This is the card's `id`, which the tiles compare, while the request uses `sceneId`. It needs
  // no clearing, because `runningId` is empty as soon as the action is no longer busy.
  const [chosenId, setChosenId] = useState('');
  const [notConfigured, setNotConfigured] = useState<SceneCardItem | null>(null);

  const { run, isBusy } = useAction((scene: SceneCardItem) => runScene(siteId, scene.sceneId ?? ''), {
    of: siteId,
    idOf: (scene) => scene.sceneId ?? '',
    failureText: 'scene.executeFailed',
    onDone(outcome, scene) {
      if (outcome === 'done') showToast(t('scene.executeSuccess'), { type: 'success', duration: 2000 });
      else if (navigation.isFocused()) setNotConfigured(scene);
      // The question would stand over another screen.
      else showToast(t('scene.noActionConfig'), { type: 'error', duration: 2000 });
    },
  });

  function configure(scene: SceneCardItem) {
    // Closes the dialog first, so that it doesn't stand over the form.
    setNotConfigured(null);
    const params = { mode: 'edit', sceneId: scene.sceneId, homeId: siteId, sceneCategory: toSceneCategory(scene.sceneCategory) };
    navigate({ pathname: '/page/scene/scene-form', params });
  }

  return {
    run(scene) {
      // A press during a run is dropped, not queued, and so is one on a scene without a `sceneId`.
      if (isBusy || !scene.sceneId) return;
      setChosenId(scene.id);
      void run(scene);
    },
    runningId: isBusy ? chosenId : '',
    question: (
      <ConfirmModal
        dataTarget={notConfigured}
        setDataTarget={setNotConfigured}
        handleConfirm={configure}
        title={t('scene.noActionTitle')}
        description={t('scene.noActionMessage')}
        confirmText={t('scene.configureScene')}
        cancelText={t('common.cancel')}
      />
    ),
  };
}
