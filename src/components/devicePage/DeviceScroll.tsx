import type { ReactNode } from 'react';
import { RefreshControl, ScrollView, type StyleProp, type ViewStyle } from 'react-native';

type Props = { pull?: { refreshing: boolean; onRefresh: () => void }; contentStyle?: StyleProp<ViewStyle>; children: ReactNode };

/** A tab of a device page: one column that can be pulled down. */
export const DeviceScroll = ({ pull, contentStyle, children }: Props) => (
  <ScrollView
    style={{ flex: 1 }}
    showsVerticalScrollIndicator={false}
    contentContainerStyle={[{ flexGrow: 1, padding: 16, paddingTop: 8, gap: 12 }, contentStyle]}
    refreshControl={pull && <RefreshControl {...pull} tintColor="#4da3ff" colors={['#4da3ff']} />}
  >
    {children}
  </ScrollView>
);
