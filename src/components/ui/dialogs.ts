import type { View } from 'react-native';

/** On the phone, windows and `importantForAccessibility` do what these do for browsers. */
export function enterDialog(_dialog: View | null, _onEscape: () => void): () => void {
  return () => {};
}

export function nameDialog(_content: View | null): void {}
