import type { View } from 'react-native';

/** Browsers take a finger that drags something away for scrolling, unless its moves are refused. */
export function holdScroll(view: View | null, isHeld: () => boolean): () => void {
  const element = view as unknown as HTMLElement | null;
  const refuse = (event: TouchEvent) => {
    if (isHeld() && event.cancelable) event.preventDefault();
  };
  element?.addEventListener('touchmove', refuse, { passive: false });
  return () => element?.removeEventListener('touchmove', refuse);
}
