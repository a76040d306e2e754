import { useId } from 'react';
import type { GestureResponderEvent, NativeTouchEvent } from 'react-native';

/** The second tap of a double tap comes within this, and would meet what the first one opened. */
export const DOUBLE_TAP_MS = 400;
const SAME_PLACE = 24;

let last = { at: 0, x: NaN, y: NaN, hit: '' };

/** A busy phone handles a touch late, so its own time counts. Keyboards and screen readers press without a place. */
function readTap(event: NativeTouchEvent & Pick<UIEvent, 'timeStamp' | 'detail'>) {
  return { at: event.timestamp ?? event.timeStamp, x: event.detail === 0 ? NaN : event.pageX, y: event.pageY };
}

/**
 * The second tap of a double tap counts only for what the first one has hit, not for what has come into its place since.
 * The name tells a Stop from the Start that follows in the same button; figures in it may change with each press.
 */
export function useOwnTap(name: string | undefined, onPress: (() => void) | undefined) {
  const id = useId();
  return ({ nativeEvent }: GestureResponderEvent) => {
    const tap = readTap(nativeEvent as Parameters<typeof readTap>[0]);
    const own = `${id} ${name?.replace(/\d/g, '')}`;
    const isSecond = tap.at - last.at < DOUBLE_TAP_MS && Math.hypot(tap.x - last.x, tap.y - last.y) < SAME_PLACE;
    // It is forgotten: who goes back page by page in quick taps would never get further.
    if (isSecond && last.hit !== own) return;
    last = { ...tap, hit: own };
    onPress?.();
  };
}
