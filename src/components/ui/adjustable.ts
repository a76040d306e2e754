type Adjustable = {
  /** What is set here. */
  label: string;
  /** Its place between `min` and `max`, and how it is read out. */
  now: number;
  min: number;
  max: number;
  text: string;
  isDisabled?: boolean;
  /** Asked to move by that many steps; infinitely many lead to an end. */
  onStep: (steps: number) => void;
  /** A key was let go, or a screen reader has moved: what is chosen now counts. */
  onSettle?: () => void;
  /** The steps of a page key, and of one swipe with a screen reader. */
  bigStep?: number;
  /** The values grow downwards, as on a wheel. */
  isWheel?: boolean;
};

/** What a key asks for, in steps; 0 for keys that mean something else. */
function getKeySteps(key: string, bigStep: number, isWheel: boolean): number {
  const down = isWheel ? 1 : -1;
  const steps: Record<string, number> = {
    ArrowRight: 1,
    ArrowLeft: -1,
    ArrowDown: down,
    ArrowUp: -down,
    PageDown: down * bigStep,
    PageUp: -down * bigStep,
    Home: -Infinity,
    End: Infinity,
  };
  return steps[key] ?? 0;
}

type KeyEvent = { key: string; preventDefault: () => void };

/** Makes a view that holds a value reachable by keyboard, and an adjustable element for screen readers. */
export function getAdjustableProps({ label, now, min, max, text, isDisabled = false, onStep, onSettle, bigStep = 1, isWheel = false }: Adjustable) {
  const getSteps = ({ key }: KeyEvent) => (isDisabled ? 0 : getKeySteps(key, bigStep, isWheel));
  return {
    accessible: true,
    role: 'slider' as const,
    'aria-label': label,
    'aria-valuemin': min,
    'aria-valuemax': max,
    'aria-valuenow': now,
    'aria-valuetext': text,
    'aria-disabled': isDisabled,
    'aria-orientation': isWheel ? ('vertical' as const) : undefined,
    tabIndex: isDisabled ? (-1 as const) : (0 as const),
    accessibilityActions: isDisabled ? [] : [{ name: 'increment' }, { name: 'decrement' }],
    onAccessibilityAction: ({ nativeEvent }: { nativeEvent: { actionName: string } }) => {
      onStep(nativeEvent.actionName === 'increment' ? bigStep : -bigStep);
      onSettle?.();
    },
    onKeyDown: (event: KeyEvent) => {
      const steps = getSteps(event);
      if (steps === 0) return;
      event.preventDefault();
      onStep(steps);
    },
    onKeyUp: (event: KeyEvent) => {
      if (getSteps(event) !== 0) onSettle?.();
    },
  };
}
