import { useEffect, useId } from 'react';
import { create } from 'zustand';

const useModalStack = create<{ open: readonly string[]; sheets: number }>()(() => ({ open: [], sheets: 0 }));

/** A dialog has a window of its own above all else; what must stay visible, such as a toast, is drawn in the topmost one. */
export function useIsTopModal(isOpen: boolean): boolean {
  const id = useId();
  useEffect(() => {
    if (!isOpen) return undefined;
    useModalStack.setState(({ open }) => ({ open: [...open, id] }));
    return () => useModalStack.setState(({ open }) => ({ open: open.filter((other) => other !== id) }));
  }, [id, isOpen]);
  return useModalStack(({ open }) => open.at(-1) === id);
}

export const useIsModalOpen = () => useModalStack(({ open }) => open.length > 0);

/** Sheets lie in the window of the page, which is out of reach until the last one is gone. */
export function useSheetCover(isShown: boolean): void {
  useEffect(() => {
    if (!isShown) return undefined;
    useModalStack.setState(({ sheets }) => ({ sheets: sheets + 1 }));
    return () => useModalStack.setState(({ sheets }) => ({ sheets: sheets - 1 }));
  }, [isShown]);
}

export const useIsPageCovered = () => useModalStack(({ sheets }) => sheets > 0);
