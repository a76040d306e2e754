import { useIsFocused } from 'expo-router';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { runScene } from '@/components/scene/useSceneRun';
import { firstText } from '@/lib/read';
import { getDefenseState } from '@/models/security/states';
import { readDefense, storeDefense, useDefense } from '@/queries/security';
import { getFailureText } from '@/services/answers';
import type { SceneDefenseStatus } from '@/services/api/security';
import { showToast } from '@/stores/toast';

export type ArmAction = 'arm' | 'disarm';

/** After a run the service is asked at once and twice more whether the site has followed. */
const READS_AFTER_MS = [0, 2000, 2000];

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));
const getSceneId = (defense: SceneDefenseStatus | undefined, action: ArmAction) =>
  firstText(action === 'arm' ? defense?.armedSceneId : defense?.disarmedSceneId);

type Options = {
  homeId: string;
  /** The scene that would arm or disarm has no actions, or there is none. */
  onNotConfigured: (action: ArmAction, sceneId: string) => void;
  onRun: () => void;
};

/** Whether the site is armed, and what arms and disarms it: scenes that the service runs. */
export function useArmRun({ homeId, onNotConfigured, onRun }: Options) {
  const { t } = useTranslation();
  const isFocused = useIsFocused();
  const defense = useDefense(homeId);
  /** What a run has asked for, until the service has told what became of it. */
  const [asked, setAsked] = useState<boolean | null>(null);
  const [isBusy, setBusy] = useState(false);
  const runs = useRef(0);
  const latest = useRef({ homeId, isFocused });
  useLayoutEffect(() => {
    latest.current = { homeId, isFocused };
  });
  useEffect(() => {
    runs.current += 1;
    setAsked(null);
  }, [homeId, isFocused]);

  const state = getDefenseState(defense.data);
  const [lastKnown, setLastKnown] = useState(false);
  const isKnown = state === 'armed' || state === 'disarmed';
  if (isKnown && lastKnown !== (state === 'armed')) setLastKnown(state === 'armed');

  /** Only the service tells whether the site is armed; one that is still at it is asked again. */
  async function follow(isArmed: boolean, run: number) {
    let wasExecuting = false;
    for (const [index, wait] of READS_AFTER_MS.entries()) {
      await pause(wait);
      if (run !== runs.current) return;
      const record = await readDefense(homeId).catch(() => undefined);
      if (run !== runs.current) return;
      const now = getDefenseState(record);
      wasExecuting ||= now === 'executing';
      const isSettled = now !== null && now !== 'executing' && ((now === 'armed') === isArmed || wasExecuting || index === READS_AFTER_MS.length - 1);
      if (record && isSettled) storeDefense(homeId, record);
      if (isSettled) break;
    }
    setAsked(null);
  }

  /** True when the service has taken it. */
  async function run(action: ArmAction): Promise<boolean> {
    if (isBusy) return false;
    const own = (runs.current += 1);
    const isCurrent = () => latest.current.homeId === homeId && latest.current.isFocused;
    setBusy(true);
    try {
      // Without an answer so far nobody knows whether there is a scene.
      const record = defense.data ?? (await readDefense(homeId));
      const sceneId = getSceneId(record, action);
      const outcome = sceneId ? await runScene(homeId, sceneId) : 'notConfigured';
      if (!isCurrent()) return false;
      if (outcome === 'notConfigured') {
        onNotConfigured(action, sceneId);
        return false;
      }
      setAsked(action === 'arm');
      showToast(t('security.arm.executeSuccess'), { type: 'success', duration: 2000 });
      onRun();
      void follow(action === 'arm', own);
      return true;
    } catch (error) {
      if (isCurrent()) showToast(getFailureText(error, t('security.arm.executeFailed')), { type: 'alarm', duration: 2000 });
      return false;
    } finally {
      setBusy(false);
    }
  }

  return { isArmed: asked ?? lastKnown, isKnown: isKnown && !defense.error, isLoading: defense.state === 'loading', isBusy, run };
}
