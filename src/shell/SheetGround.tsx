import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useIsPageCovered } from '@/components/ui/modalStack';
import { outOfReach } from '@/components/ui/outOfReach';

/** Holds the pages above which sheets open; while one does, screen readers and the keyboard meet the sheet only. */
export function SheetGround({ children }: { children: ReactNode }) {
  return (
    <View {...outOfReach(useIsPageCovered())} style={{ flex: 1 }}>
      {children}
    </View>
  );
}
