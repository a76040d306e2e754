import { useEffect, useRef, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { createChartFullscreenNativeAdapter, createNativeChartFullscreenController } from '@/platform/orientation';

/** Browsers and large screens may never turn: after this long the picture fills the window as it stands. */
const LONGEST_TURN_MS = 1000;

const isWide = ({ width, height }: { width: number; height: number }) => width > height;

/** Full screen for a preview in a window of its own, from the wish to turn until the window has turned. */
export function usePreviewFullscreen(mayEnter: () => boolean) {
  const { width, height } = useWindowDimensions();
  const [size, setSize] = useState({ width, height });
  const [isActive, setActive] = useState(false);
  /** Full screen is over, but the window may still lie on its side. */
  const [isLeaving, setLeaving] = useState(false);
  const [hasFailed, setFailed] = useState(false);
  const [isBusy, setBusy] = useState(false);
  const window = useRef(size);
  const wasPortrait = useRef(true);
  const transition = useRef<{ isEntering: boolean }>(null);
  const isMounted = useRef(true);

  const [controller] = useState(() =>
    createNativeChartFullscreenController(
      createChartFullscreenNativeAdapter({
        canEnter: () => isMounted.current && mayEnter(),
        onTransitionStart(isEntering) {
          if (!isMounted.current) return;
          const isLandscape = isWide(window.current);
          if (isEntering) wasPortrait.current = !isLandscape;
          setLeaving(!isEntering && wasPortrait.current);
          if (isEntering) setActive(true);
          else if (isLandscape || !wasPortrait.current) setActive(false);
        },
        onVisible(isShown) {
          if (!isMounted.current) return;
          setActive(isShown);
          if (!isShown && !isWide(window.current)) setLeaving(false);
        },
        onExit: () => {},
      }),
    ),
  );
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
      controller.dispose().catch(() => {});
    };
  }, [controller]);

  const isLandscape = isWide(size);
  const isWaiting = !hasFailed && (isLandscape ? isLeaving : isActive);
  const [isOverdue, setOverdue] = useState(false);
  useEffect(() => {
    if (!isWaiting) return undefined;
    const timer = setTimeout(() => setOverdue(true), LONGEST_TURN_MS);
    return () => {
      clearTimeout(timer);
      setOverdue(false);
    };
  }, [isWaiting]);
  const isRotating = isWaiting && !isOverdue;

  async function change(isEntering: boolean) {
    const running = transition.current;
    // Only a wish to leave may overtake, and only an entry.
    if (!mayEnter() || (running && (isEntering || !running.isEntering))) return;
    const own = { isEntering };
    transition.current = own;
    setBusy(true);
    setFailed(false);
    try {
      await (isEntering ? controller.enter() : controller.exit());
    } catch {
      if (isMounted.current && mayEnter() && transition.current === own) setFailed(true);
    } finally {
      if (transition.current === own) {
        transition.current = null;
        if (isMounted.current) setBusy(false);
      }
    }
  }

  return {
    size,
    isFullscreen: isActive || (isLeaving && isLandscape),
    isRotating,
    isBusy,
    hasFailed,
    toggle() {
      if (!transition.current && !isRotating) void change(!controller.isBusy());
    },
    /** What the back key means now. */
    back(): 'wait' | 'left' | 'nothing' {
      if (isRotating && (isLandscape || !transition.current)) return 'wait';
      if (!controller.isBusy()) return 'nothing';
      void change(false);
      return 'left';
    },
    /** Turns the screen back for good; fails when the phone refuses. */
    end: () => controller.exit(),
    showFailure: () => setFailed(true),
    onLayout(next: { width: number; height: number }) {
      if (!(next.width > 0 && next.height > 0)) return;
      window.current = next;
      setSize(next);
      if (isWide(next) && isLeaving) setActive(false);
      if (!isWide(next) && !isActive) setLeaving(false);
    },
  };
}
