import { useLayoutEffect, useMemo, useRef } from 'react';
import { Gesture, State } from 'react-native-gesture-handler';
import { useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { decideDrag } from './drag';

/**
 * Follows a finger on a chart: from the touch on, and sideways for as long as it stays down.
 * A drag along the page is left to the page. Reports null when the finger is gone.
 */
export function useChartDrag(onTouch: (x: number | null) => void) {
  const latest = useRef(onTouch);
  useLayoutEffect(() => {
    latest.current = onTouch;
  });
  const start = useSharedValue({ x: 0, y: 0 });
  return useMemo(() => {
    const report = (x: number | null) => latest.current(x);
    return Gesture.Pan()
      .manualActivation(true)
      .maxPointers(1)
      .onTouchesDown(({ allTouches }) => {
        const touch = allTouches[0];
        if (!touch) return;
        start.value = { x: touch.absoluteX, y: touch.absoluteY };
        scheduleOnRN(report, touch.x);
      })
      .onTouchesMove(({ allTouches, state }, manager) => {
        const touch = allTouches[0];
        if (!touch) return;
        if (state !== State.ACTIVE) {
          const drag = decideDrag(touch.absoluteX - start.value.x, touch.absoluteY - start.value.y);
          if (drag === 'page') manager.fail();
          if (drag !== 'chart') return;
          manager.activate();
        }
        scheduleOnRN(report, touch.x);
      })
      .onFinalize(() => scheduleOnRN(report, null));
  }, [start]);
}
