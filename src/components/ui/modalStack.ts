import { useEffect, useId, useLayoutEffect, useRef } from 'react';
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

const closers = new Set<() => void>();

/** Lets `closeOverlays` close what is open; nothing to call while it may not be closed. */
export function useCloser(close: (() => void) | undefined): void {
  const latest = useRef(close);
  useLayoutEffect(() => {
    latest.current = close;
  });
  const canClose = close !== undefined;
  useEffect(() => {
    if (!canClose) return undefined;
    const closer = () => latest.current?.();
    closers.add(closer);
    return () => void closers.delete(closer);
  }, [canClose]);
}

/** Closes every dialog and sheet as the back key does, the topmost first: another page comes to the front. */
export function closeOverlays(): void {
  for (const close of [...closers].reverse()) close();
}
