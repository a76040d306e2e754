import { useEffect, useState, type ComponentType } from 'react';
import { AccessibilityInfo } from 'react-native';
import { isCanvasAvailable } from '@/platform/canvas/available';
import type { QuonSplashProps } from './QuonSplash';

type Player = ComponentType<QuonSplashProps>;

/** The app never waits longer than this for an animation. */
const LOADING_LIMIT = 2000;

const loadPlayer = async (): Promise<Player | null> => (isCanvasAvailable() ? (await import('./QuonSplash')).QuonSplash : null);

const tooLate = () =>
  new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error(`Not loaded within ${LOADING_LIMIT} ms`)), LOADING_LIMIT);
  });

let outcome: Promise<Player | null> | undefined;

/** Loads the animation once for each run of the app; nothing if it can't play, or if its owner wants no motion. */
function loadQuonSplash() {
  outcome ??= AccessibilityInfo.isReduceMotionEnabled()
    .then((isStill) => (isStill ? null : Promise.race([loadPlayer(), tooLate()])))
    .catch((error: unknown) => {
      console.warn('[StartupSplash] 开屏动画加载失败，跳过', error);
      return null;
    });
  return outcome;
}

/** The player of the logo animation: undefined until it is known, null when there is none. */
export function useQuonSplash(isWanted: boolean): Player | null | undefined {
  const [loaded, setLoaded] = useState<{ player: Player | null }>();
  useEffect(() => {
    if (!isWanted) return;
    let isCurrent = true;
    void loadQuonSplash().then((player) => isCurrent && setLoaded({ player }));
    return () => {
      isCurrent = false;
    };
  }, [isWanted]);
  return loaded?.player;
}
