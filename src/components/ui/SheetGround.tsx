import { useEffect, useRef, type ReactNode } from 'react';
import { View } from 'react-native';
import { coverPage } from './dialogs';
import { useIsPageCovered } from './modalStack';

/** Holds the pages above which sheets open; while one does, screen readers and the keyboard meet the sheet only. */
export function SheetGround({ children }: { children: ReactNode }) {
  const page = useRef<View>(null);
  const isCovered = useIsPageCovered();
  useEffect(() => coverPage(page.current, isCovered), [isCovered]);
  return (
    <View ref={page} aria-hidden={isCovered} importantForAccessibility={isCovered ? 'no-hide-descendants' : 'auto'} style={{ flex: 1 }}>
      {children}
    </View>
  );
}
