import type { View } from 'react-native';

/** On the phone a gesture that has begun keeps the list below it from scrolling. */
export function holdScroll(_view: View | null, _isHeld: () => boolean): () => void {
  return () => {};
}
