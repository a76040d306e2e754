import type { ChartFullscreenNativeAdapter } from './fullscreenController';
import { isLockedSideways, lockSideways, lockUpright, showStatusBar } from './screen';
import { inTurn } from './turns';

export { lockSideways, lockUpright } from './screen';
export * from './fullscreenController';

type FullscreenOwner = {
  /** Whether the owner can show something in full screen now. */
  canEnter: () => boolean;
  /** Shows or hides what fills the turned screen. */
  onVisible: (isVisible: boolean) => void;
  onExit: () => void;
  /** Tells that the screen begins to turn: true towards its side, false back. */
  onTransitionStart?: (isTurningSideways: boolean) => void;
};

/** Turns the phone for a `createNativeChartFullscreenController`. Everything else in the app stands upright. */
export function createChartFullscreenNativeAdapter({
  canEnter,
  onVisible,
  onExit,
  onTransitionStart,
}: FullscreenOwner): ChartFullscreenNativeAdapter<'upright'> {
  return {
    canEnter,
    capture: async () => 'upright',
    async enterLandscape() {
      onTransitionStart?.(true);
      try {
        await lockSideways();
      } catch (error) {
        onTransitionStart?.(false);
        throw error;
      }
      showStatusBar(false);
    },
    ownsLandscape: isLockedSideways,
    async restore() {
      onTransitionStart?.(false);
      await lockUpright();
      showStatusBar(true);
    },
    setVisible: onVisible,
    onExit,
  };
}

/** Turns the screen for a page that is always on its side; a phone that refuses shows it upright. */
export function enterLandscape(): Promise<void> {
  return inTurn(async () => {
    await lockSideways().catch(() => {});
    showStatusBar(false);
  });
}

export function exitPortrait(): Promise<void> {
  return inTurn(async () => {
    await lockUpright().catch(() => {});
    showStatusBar(true);
  });
}
