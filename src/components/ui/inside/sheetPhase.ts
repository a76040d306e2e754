/** A bottom sheet moves while its caller changes its mind; these rules make it end up where it was last asked to be. */
type SheetState = {
  phase: 'closed' | 'presenting' | 'open' | 'closing';
  /** Asked to open again while it was still closing. */
  reopens: boolean;
  /** The sheet itself asked for the dismissal that is running. */
  isDismissing: boolean;
};

export type SheetEvent =
  | { type: 'wish'; open: boolean }
  /** At rest at one of its heights; `open` is the caller's latest wish. */
  | { type: 'rested'; open: boolean }
  | { type: 'leaving' }
  | { type: 'gone'; open: boolean };

export type SheetAction = 'present' | 'dismiss' | 'report' | null;

export const closedSheet: SheetState = { phase: 'closed', reopens: false, isDismissing: false };

const presenting: SheetState = { phase: 'presenting', reopens: false, isDismissing: false };
const dismissing: SheetState = { phase: 'closing', reopens: false, isDismissing: true };

export function stepSheet(state: SheetState, event: SheetEvent): [SheetState, SheetAction] {
  const { phase, reopens, isDismissing } = state;
  switch (event.type) {
    case 'wish':
      if (event.open) {
        if (phase === 'closed') return [presenting, 'present'];
        return phase === 'closing' ? [{ ...state, reopens: true }, null] : [state, null];
      }
      return phase === 'open' ? [dismissing, 'dismiss'] : [{ ...state, reopens: false }, null];
    case 'rested':
      if (phase === 'closed' || isDismissing) return [state, null];
      return event.open ? [{ ...state, phase: 'open', reopens: false }, null] : [dismissing, 'dismiss'];
    case 'leaving':
      return phase === 'presenting' || phase === 'open' ? [{ ...state, phase: 'closing' }, null] : [state, null];
    case 'gone':
      if (phase === 'closed') return [state, null];
      return reopens && event.open ? [presenting, 'present'] : [closedSheet, 'report'];
  }
}

export const HANDLE_HEIGHT = 24;

export type SnapPoint = number | string;

/** Heights at which the sheet rests, never below its content nor above the screen; the keyboard lifts it. */
export function getSnapHeights(points: readonly SnapPoint[], mode: string | undefined, contentHeight: number, maxHeight: number, keyboardHeight = 0): number[] {
  return points.map((point) => {
    const isPixels = mode === 'constant' && typeof point === 'number';
    const height = isPixels ? point : (parseFloat(String(point)) / 100) * maxHeight;
    return Math.min(maxHeight, Math.max(height, contentHeight + HANDLE_HEIGHT) + keyboardHeight);
  });
}
