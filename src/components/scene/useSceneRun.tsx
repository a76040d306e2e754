import { useEffect, useRef, useState, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ConfirmModal } from '@/components/ui/ConfirmModal';
import { useDebounced } from '@/hooks/navigation';
import { useAction } from '@/hooks/useAction';
import { isSceneNotConfiguredError, toSceneCategory, type SceneCardItem } from '@/models/scenes/sceneCards';
import { getAnswerText, requireSuccess, ServiceRefusal } from '@/services/answers';
import { executeScene } from '@/services/api/scenes';
import { RequestError, type ApiEnvelope } from '@/services/request';
import { showToast } from '@/stores/toast';

/** A run takes a moment; its outcome is asked for once more. */
const OUTCOME_MS = 3000;

type Options = { siteId: string; onRun: () => void; onOutcome: () => void };

const isNotConfigured = (answer: ApiEnvelope | undefined) => isSceneNotConfiguredError(getAnswerText(answer), answer?.code);

/** Runs a scene; one without actions can't be run. */
export async function runScene(siteId: string, sceneId: string): Promise<'done' | 'notConfigured'> {
  try {
    const answer = await executeScene({ homeId: siteId, sceneId });
    const hasRun = Number(answer.data) === 1;
    if (!hasRun && isNotConfigured(answer)) return 'notConfigured';
    requireSuccess(answer);
    // Its words are those of every answer, such as "Success".
    if (!hasRun) throw new ServiceRefusal();
    return 'done';
  } catch (error) {
    if (error instanceof RequestError && isNotConfigured(error.data as ApiEnvelope | undefined)) return 'notConfigured';
    throw error;
  }
}

/** Runs a site's scenes, one at a time; a scene without actions leads to its form. */
export function useSceneRun({ siteId, onRun, onOutcome }: Options): { run: (scene: SceneCardItem) => void; runningId: string; question: ReactNode } {
  const { t } = useTranslation();
  const navigate = useDebounced();
  const [chosenId, setChosenId] = useState('');
  const [notConfigured, setNotConfigured] = useState<SceneCardItem | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), [siteId]);

  const { run, isBusy } = useAction((scene: SceneCardItem) => runScene(siteId, scene.sceneId ?? ''), {
    of: siteId,
    idOf: (scene) => scene.sceneId ?? '',
    failureText: 'scene.executeFailed',
    onDone(outcome, scene) {
      if (outcome === 'notConfigured') {
        setNotConfigured(scene);
        return;
      }
      showToast(t('scene.executeSuccess'), { type: 'success', duration: 2000 });
      onRun();
      clearTimeout(timer.current);
      timer.current = setTimeout(onOutcome, OUTCOME_MS);
    },
  });

  function configure(scene: SceneCardItem) {
    setNotConfigured(null);
    const params = { mode: 'edit', sceneId: scene.sceneId, homeId: siteId, sceneCategory: toSceneCategory(scene.sceneCategory) };
    navigate({ pathname: '/page/scene/scene-form', params });
  }

  return {
    run(scene) {
      if (isBusy || !scene.sceneId) return;
      setChosenId(scene.id);
      // One that was refused may be gone.
      void run(scene).then((hasRun) => hasRun || onRun());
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
