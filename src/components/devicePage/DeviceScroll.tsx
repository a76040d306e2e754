import type { ReactNode } from 'react';
import { RefreshControl, ScrollView, type NativeScrollEvent } from 'react-native';
import { colors } from '@/lib/colors';

type Props = {
  pull?: { refreshing: boolean; onRefresh: () => void };
  scrollEnabled?: boolean;
  /** Called again and again while one scrolls near the end. */
  onNearEnd?: () => void;
  children: ReactNode;
};

const isNearEnd = ({ contentOffset, contentSize, layoutMeasurement }: NativeScrollEvent) =>
  contentSize.height - contentOffset.y - layoutMeasurement.height < layoutMeasurement.height / 4;

/** A tab of a device page: one column that can be pulled down. */
export const DeviceScroll = ({ pull, scrollEnabled, onNearEnd, children }: Props) => (
  <ScrollView
    // A tab without buttons could not be scrolled by key otherwise.
    tabIndex={0}
    style={{ flex: 1 }}
    showsVerticalScrollIndicator={false}
    scrollEnabled={scrollEnabled}
    onScroll={onNearEnd && (({ nativeEvent }) => isNearEnd(nativeEvent) && onNearEnd())}
    scrollEventThrottle={100}
    contentContainerStyle={{ flexGrow: 1, padding: 16, paddingTop: 8, gap: 12 }}
    refreshControl={pull && <RefreshControl {...pull} tintColor={colors.highlight} colors={[colors.highlight]} />}
  >
    {children}
  </ScrollView>
);
