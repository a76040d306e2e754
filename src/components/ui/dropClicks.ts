import type { View } from 'react-native';

/** On the phone a gesture that has begun cancels the press below it. */
export function dropClicks(_view: View | null, _isDropped: () => boolean): () => void {
  return () => {};
}
