import type { View } from 'react-native';

/** Browsers scroll the page under a held finger unless each of its moves is refused. */
export function holdTouchScroll(view: View | null, isHeld: () => boolean): () => void {
  const element = view as unknown as HTMLElement | null;
  const refuse = (event: TouchEvent) => {
    if (isHeld() && event.cancelable) event.preventDefault();
  };
  element?.addEventListener('touchmove', refuse, { passive: false });
  return () => element?.removeEventListener('touchmove', refuse);
}
