import type { View } from 'react-native';

/** Browsers end a drag of the mouse with a click on what lies below. */
export function dropClicks(view: View | null, isDropped: () => boolean): () => void {
  const element = view as unknown as HTMLElement | null;
  const drop = (event: MouseEvent) => {
    if (isDropped()) event.stopPropagation();
  };
  element?.addEventListener('click', drop, true);
  return () => element?.removeEventListener('click', drop, true);
}
