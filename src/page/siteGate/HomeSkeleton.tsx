import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PageBackground } from '@/components/ui/PageBackground';
import { Skeleton } from '@/components/ui/Skeleton';

/** The dashboard's body, until its first figures are there. */
export function HomeDetailSkeleton() {
  return (
    <View style={{ flex: 1, overflow: 'hidden' }}>
      <Skeleton borderRadius={0} style={{ aspectRatio: 15 / 17 }} />
      <View style={{ gap: 12, paddingHorizontal: 16, paddingTop: 12 }}>
        <Skeleton width={168} height={14} borderRadius={7} style={{ alignSelf: 'center' }} />
        <Skeleton height={48} borderRadius={12} />
        <View style={{ flexDirection: 'row', gap: 8 }}>
          <Skeleton width={148} height={162} borderRadius={12} />
          <View style={{ flex: 1, gap: 8 }}>
            <Skeleton height={77} borderRadius={12} />
            <Skeleton height={77} borderRadius={12} />
          </View>
        </View>
        {[1, 2].map((row) => (
          <View key={row} style={{ flexDirection: 'row', gap: 8 }}>
            <Skeleton width="48%" height={60} borderRadius={12} style={{ flexGrow: 1 }} />
            <Skeleton width="48%" height={60} borderRadius={12} style={{ flexGrow: 1 }} />
          </View>
        ))}
        <Skeleton height={150} borderRadius={12} />
      </View>
    </View>
  );
}

/** The whole tab, until it is known which site to show. */
export function HomeGateSkeleton() {
  const { top } = useSafeAreaInsets();
  return (
    <PageBackground style={{ paddingTop: top }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 50, paddingHorizontal: 16 }}>
        <Skeleton width={132} height={20} borderRadius={6} />
        <Skeleton width={16} height={16} borderRadius={8} />
        <View style={{ flex: 1 }} />
        {[1, 2, 3].map((circle) => (
          <Skeleton key={circle} width={26} height={26} borderRadius={13} />
        ))}
      </View>
      <HomeDetailSkeleton />
    </PageBackground>
  );
}
