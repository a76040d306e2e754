import { inTurn } from './turns';

/** What a controller needs of the screen and of the owner of the full-screen content. */
export type ChartFullscreenNativeAdapter<State = unknown> = {
  /** Whether full screen may be entered now. */
  canEnter: () => boolean;
  /** How the screen stands, to return to it later. */
  capture: () => Promise<State>;
  enterLandscape: () => Promise<void>;
  /** False when somebody else has turned the screen since: then it is theirs to turn back. */
  ownsLandscape: () => Promise<boolean>;
  restore: (captured: State) => Promise<void>;
  setVisible: (isVisible: boolean) => void;
  onExit: () => void;
};

export type NativeChartFullscreenController = {
  enter: () => Promise<{ active: true }>;
  /** Overtakes every `enter` that is not finished. */
  exit: () => Promise<{ active: false }>;
  dispose: () => Promise<{ active: false }>;
  isActive: () => boolean;
  /** Whether the screen may still stand on its side. */
  hasNativeState: () => boolean;
  isBusy: () => boolean;
};

/** A controller that has gone could not turn the screen back: the next one does it first. */
let leftTurned: { by: object; restore: () => Promise<void> } | null = null;

/** Content over the whole screen, turned to its side, and the way back to where the screen was before. */
export function createNativeChartFullscreenController<State>(adapter: ChartFullscreenNativeAdapter<State>): NativeChartFullscreenController {
  const self = {};
  let captured: { state: State } | null = null;
  let isActive = false;
  let isDisposed = false;
  let exits = 0;
  let pending = 0;

  const hasNativeState = () => isActive || captured !== null || leftTurned !== null;
  const isBusy = () => pending > 0 || hasNativeState();

  function run<T>(step: () => Promise<T>): Promise<T> {
    pending += 1;
    return inTurn(step).finally(() => {
      pending -= 1;
    });
  }

  async function finishForOthers() {
    const left = leftTurned;
    if (!left || left.by === self) return;
    await left.restore();
    if (leftTurned === left) leftTurned = null;
  }

  /** A refusal keeps what was captured: nothing fills the screen any more, but it may still stand on its side. */
  async function restore() {
    try {
      if (captured && (await adapter.ownsLandscape())) await adapter.restore(captured.state);
      captured = null;
    } finally {
      adapter.setVisible(false);
      isActive = false;
    }
  }

  function enter() {
    const exitsBefore = exits;
    const continueOr = (code: string) => {
      if (isDisposed || exits !== exitsBefore || !adapter.canEnter()) throw new Error(code);
    };
    return run(async () => {
      continueOr('CHART_FULLSCREEN_UNAVAILABLE');
      await finishForOthers();
      continueOr('CHART_FULLSCREEN_CANCELLED');
      if (isActive) return { active: true as const };
      if (captured) throw new Error('CHART_FULLSCREEN_RESTORE_REQUIRED');
      const state = await adapter.capture();
      continueOr('CHART_FULLSCREEN_CANCELLED');
      captured = { state };
      try {
        await adapter.enterLandscape();
        continueOr('CHART_FULLSCREEN_CANCELLED');
        adapter.setVisible(true);
        isActive = true;
      } catch (error) {
        await restore();
        throw error;
      }
      return { active: true as const };
    });
  }

  function exit() {
    exits += 1;
    const wasEngaged = isBusy();
    return run(async () => {
      try {
        await finishForOthers();
        await restore();
        if (leftTurned?.by === self) leftTurned = null;
        if (wasEngaged) adapter.onExit();
        return { active: false as const };
      } catch (error) {
        if (isDisposed && captured) leftTurned = { by: self, restore };
        throw error;
      }
    });
  }

  function dispose() {
    isDisposed = true;
    return exit().finally(() => adapter.setVisible(false));
  }

  return { enter, exit, dispose, isActive: () => isActive, hasNativeState, isBusy };
}
