import type { ReactNode } from 'react';
import { RefreshControl, ScrollView } from 'react-native';

type Props = { pull?: { refreshing: boolean; onRefresh: () => void }; scrollEnabled?: boolean; children: ReactNode };

/** A tab of a device page: one column that can be pulled down. */
export const DeviceScroll = ({ pull, scrollEnabled, children }: Props) => (
  <ScrollView
    style={{ flex: 1 }}
    showsVerticalScrollIndicator={false}
    scrollEnabled={scrollEnabled}
    contentContainerStyle={{ flexGrow: 1, padding: 16, paddingTop: 8, gap: 12 }}
    refreshControl={pull && <RefreshControl {...pull} tintColor="#4da3ff" colors={['#4da3ff']} />}
  >
    {children}
  </ScrollView>
);
