import { useIsFocused } from 'expo-router';
import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { ArmAction } from '@/components/security/armSlide';
import { firstText } from '@/lib/read';
import { wait } from '@/lib/wait';
import { getDefenseState } from '@/models/security/states';
import { runScene } from '@/queries/scenes';
import { readDefense, storeDefense, useDefense } from '@/queries/security';
import { getFailureText, ServiceRefusal } from '@/services/answers';
import type { SceneDefenseStatus } from '@/services/api/security';
import { showToast } from '@/stores/toast';

/** After a run the service is asked at once and twice more whether the site has followed. */
const READS_AFTER_MS = [0, 2000, 2000];

const getSceneId = (defense: SceneDefenseStatus | undefined, action: ArmAction) =>
  firstText(action === 'arm' ? defense?.armedSceneId : defense?.disarmedSceneId);

type Options = {
  siteId: string;
  /** The scene that would arm or disarm has no actions, or there is none. */
  onNotConfigured: (action: ArmAction, sceneId: string) => void;
};

/** Whether the site is armed, and what arms and disarms it: scenes that the service runs. */
export function useArmRun({ siteId, onNotConfigured }: Options) {
  const { t } = useTranslation();
  const isFocused = useIsFocused();
  const defense = useDefense(siteId);
  /** What a run has asked for. It stands until the service tells the state, in an answer later than `until`. */
  const [asked, setAsked] = useState<{ isArmed: boolean; until: number; isAwaited: boolean } | null>(null);
  const [isBusy, setBusy] = useState(false);
  /** A second slide may come before the first has been drawn. */
  const isRunning = useRef(false);
  const runs = useRef(0);
  const latest = useRef({ siteId, isFocused });
  useLayoutEffect(() => {
    latest.current = { siteId, isFocused };
    return () => {
      latest.current = { siteId: '', isFocused: false };
    };
  });
  /** Ends the questions after a run: whatever the service tells next counts. */
  const letGo = useCallback(() => {
    runs.current += 1;
    setAsked((last) => last && { ...last, until: Math.min(last.until, Date.now()), isAwaited: false });
  }, []);
  useEffect(() => {
    letGo();
    return letGo;
  }, [letGo, siteId, isFocused]);

  const state = getDefenseState(defense.data);
  const [lastKnown, setLastKnown] = useState(false);
  const isKnown = state === 'armed' || state === 'disarmed';
  if (isKnown && lastKnown !== (state === 'armed')) setLastKnown(state === 'armed');
  // A home that is still at it is asked on until it has done; of one that doesn't tell, what was asked for is the last that is known.
  const hasSettled = asked !== null && state !== 'executing' && defense.readAt > asked.until;
  const hasFollowed = !isKnown || asked?.isArmed === (state === 'armed');
  useEffect(() => {
    if (!hasSettled) return;
    setAsked(null);
    if (!isKnown) setLastKnown(asked.isArmed);
    // The scene has run, but the home stands as before: whoever waits for it must know.
    if (asked.isAwaited && !hasFollowed) showToast(t(asked.isArmed ? 'security.arm.notArmed' : 'security.arm.notDisarmed'), { type: 'alarm' });
  }, [hasSettled, hasFollowed, isKnown, asked, t]);

  const takeAnyAnswer = (until: number) => setAsked((last) => last && { ...last, until });

  /** Only the service tells whether the site is armed; one that is still at it is asked again. */
  async function follow(isArmed: boolean, run: number) {
    let told: SceneDefenseStatus | undefined;
    let hasBegun = false;
    for (const after of READS_AFTER_MS) {
      await wait(after);
      if (run !== runs.current) return;
      told = await readDefense(siteId).catch(() => undefined);
      if (run !== runs.current) return;
      const now = getDefenseState(told);
      if (now === 'executing') hasBegun = true;
      else if (now !== null && (hasBegun || (now === 'armed') === isArmed)) break;
    }
    if (told) await storeDefense(siteId, told);
    if (run !== runs.current) return;
    takeAnyAnswer(told ? 0 : Date.now());
    // Who could not be asked is asked again soon.
    if (!told) void defense.refresh();
  }

  /** True when the service has taken it. */
  async function run(action: ArmAction): Promise<boolean> {
    if (isRunning.current) return false;
    isRunning.current = true;
    letGo();
    const isSameSite = () => latest.current.siteId === siteId;
    const isCurrent = () => isSameSite() && latest.current.isFocused;
    setBusy(true);
    try {
      // Without an answer so far nobody knows whether there is a scene.
      const record = defense.data ?? (await readDefense(siteId));
      const sceneId = getSceneId(record, action);
      const outcome = sceneId ? await runScene(siteId, sceneId) : 'notConfigured';
      if (!isCurrent()) {
        if (outcome === 'notConfigured') throw new ServiceRefusal();
        return false;
      }
      if (outcome === 'notConfigured') {
        onNotConfigured(action, sceneId);
        return false;
      }
      const own = (runs.current += 1);
      setAsked({ isArmed: action === 'arm', until: Infinity, isAwaited: true });
      showToast(t('security.arm.executeSuccess'), { type: 'success', duration: 2000 });
      void follow(action === 'arm', own);
      return true;
    } catch (error) {
      // Who has gone on to another tab must not take the home for armed.
      const failureText = isCurrent() ? 'security.arm.executeFailed' : action === 'arm' ? 'security.arm.notArmed' : 'security.arm.notDisarmed';
      if (isSameSite()) showToast(getFailureText(error, t(failureText)), { type: 'alarm', duration: 2000 });
      return false;
    } finally {
      isRunning.current = false;
      setBusy(false);
    }
  }

  return {
    isArmed: asked?.isArmed ?? lastKnown,
    /** The service has taken it, but doesn't tell yet that the home has followed. Once it can't be asked either, the state is unknown like any other. */
    isPending: asked !== null && (asked.until === Infinity || defense.state !== 'failed'),
    isKnown: isKnown && !asked,
    isLoading: defense.state === 'loading',
    isBusy,
    run,
  };
}
