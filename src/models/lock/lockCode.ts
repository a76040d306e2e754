import { findSetting } from '@/lib/settings';

const MAX_WRONG = 5;
const PAUSE_MS = 60_000;

export type CodeCheck = 'right' | 'wrong' | 'paused';

/** Compares what was typed with the code, and lets nobody try on and on. */
export function createCodeCheck(code: string, now: () => number = Date.now) {
  let wrong = 0;
  let pausedUntil = 0;
  return (typed: string): CodeCheck => {
    if (now() < pausedUntil) return 'paused';
    if (code !== '' && typed === code) {
      wrong = 0;
      return 'right';
    }
    wrong += 1;
    if (wrong < MAX_WRONG) return 'wrong';
    wrong = 0;
    pausedUntil = now() + PAUSE_MS;
    return 'paused';
  };
}

/** Without a code no lock opens. */
export const hasLockCode = () => findSetting('EXPO_PUBLIC_LOCK_CODE') !== '';

/** One count for the app's whole run: a page that is opened anew gives no new tries. */
export const checkLockCode = createCodeCheck(findSetting('EXPO_PUBLIC_LOCK_CODE'));
