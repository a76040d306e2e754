import { findSetting } from '@/lib/settings';
import { plainStore } from '@/platform/storage';

const MAX_WRONG = 5;
const PAUSE_MS = 60_000;

type CodeCheck = 'right' | 'wrong' | 'paused';

/** How many wrong codes came in a row, and until when none is taken. */
type Tries = { wrong: number; pausedUntil: number };

/** Compares what was typed with the code, and lets nobody try on and on. `keep` is told of every change of the tries. */
export function createCodeCheck(code: string, now: () => number = Date.now, tries: Tries = { wrong: 0, pausedUntil: 0 }, keep: () => void = () => {}) {
  const change = (wrong: number, pausedUntil = 0) => {
    Object.assign(tries, { wrong, pausedUntil });
    keep();
  };
  return (typed: string): CodeCheck => {
    const left = tries.pausedUntil - now();
    // More is left only when the clock was set back.
    if (left > 0 && left <= PAUSE_MS) return 'paused';
    if (code !== '' && typed === code) {
      change(0);
      return 'right';
    }
    const isTooOften = tries.wrong + 1 >= MAX_WRONG;
    if (isTooOften) change(0, now() + PAUSE_MS);
    else change(tries.wrong + 1);
    return isTooOften ? 'paused' : 'wrong';
  };
}

/** Without a code no lock opens. */
export const hasLockCode = () => findSetting('EXPO_PUBLIC_LOCK_CODE') !== '';

const TRIES = 'quon:lockTries';
const tries: Tries = { wrong: 0, pausedUntil: 0 };
plainStore
  .getItem(TRIES)
  .then((stored) => Object.assign(tries, JSON.parse(stored ?? '{}')))
  .catch(() => {});

/** One count for the phone: neither a page that is opened anew nor an app that is started anew gives new tries. */
export const checkLockCode = createCodeCheck(findSetting('EXPO_PUBLIC_LOCK_CODE'), Date.now, tries, () => {
  plainStore.setItem(TRIES, JSON.stringify(tries)).catch(() => {});
});
