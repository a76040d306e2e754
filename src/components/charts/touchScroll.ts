import type { View } from 'react-native';

/** On the phone a gesture that has begun keeps the finger to itself. */
export function holdTouchScroll(_view: View | null, _isHeld: () => boolean): () => void {
  return () => {};
}
