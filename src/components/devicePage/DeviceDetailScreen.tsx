import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PageBackground } from '../ui/PageBackground';
import { DeviceScroll } from './DeviceScroll';
import { AppHeader } from '../ui/AppHeader';

type Props = {
  title: string;
  /** What can be done with the device, such as a `DeviceActionMenu`. */
  headerRight?: ReactNode;
  pull?: { refreshing: boolean; onRefresh: () => void };
  /** Dialogs that belong to the whole page. */
  overlay?: ReactNode;
  children: ReactNode;
};

/** The frame of a device's page without tabs: header, and one column that scrolls. */
export function DeviceDetailScreen({ title, headerRight, pull, overlay, children }: Props) {
  const { bottom } = useSafeAreaInsets();
  return (
    <PageBackground>
      <AppHeader title={title} rightSlot={headerRight} />
      <View style={{ flex: 1, paddingBottom: bottom }}>
        <DeviceScroll pull={pull}>{children}</DeviceScroll>
      </View>
      {overlay}
    </PageBackground>
  );
}
