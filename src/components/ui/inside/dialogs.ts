import type { View } from 'react-native';

/** On the phone, windows and `importantForAccessibility` do what these do for browsers. */
export const findFocus = (): unknown => null;

export function returnFocus(_before: unknown, _dialog: View | null): void {}

export function enterDialog(_dialog: View | null, _before: unknown, _onEscape: () => void): () => void {
  return () => {};
}

export function nameDialog(_content: View | null): void {}
