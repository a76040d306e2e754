import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PageBackground } from '@/components/ui/PageBackground';
import { Skeleton } from '@/components/ui/Skeleton';

/** The dashboard's body, until its first figures are there. */
export function HomeDetailSkeleton() {
  return (
    <View style={{ flex: 1, overflow: 'hidden' }}>
      <View style={{ width: '100%', aspectRatio: 15 / 17 }}>
        <Skeleton height={9999} radius={0} />
      </View>
      <View style={{ gap: 12, paddingHorizontal: 18, paddingTop: 12 }}>
        <View style={{ alignSelf: 'center' }}>
          <Skeleton width={168} height={14} radius={7} />
        </View>
        <Skeleton height={48} radius={12} />
        <View style={{ flexDirection: 'row', gap: 8 }}>
          <Skeleton width={148} height={162} radius={12} />
          <View style={{ flex: 1, gap: 8 }}>
            <Skeleton height={77} radius={12} />
            <Skeleton height={77} radius={12} />
          </View>
        </View>
      </View>
    </View>
  );
}

/** The whole tab, until it is known which site to show. */
export function HomeGateSkeleton() {
  const { top } = useSafeAreaInsets();
  return (
    <PageBackground style={{ paddingTop: top }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 18, paddingVertical: 12 }}>
        <Skeleton width={132} height={20} radius={6} />
        <View style={{ flex: 1 }} />
        {[1, 2, 3].map((circle) => (
          <Skeleton key={circle} width={26} height={26} radius={13} />
        ))}
      </View>
      <HomeDetailSkeleton />
    </PageBackground>
  );
}
