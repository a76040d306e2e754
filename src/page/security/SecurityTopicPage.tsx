import type { ReactNode } from 'react';
import { RefreshControl, ScrollView, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppHeader } from '@/components/ui/AppHeader';
import { LoadState } from '@/components/ui/LoadState';
import { PageBackground } from '@/components/ui/PageBackground';
import { colors } from '@/lib/colors';
import type { SecurityAlarmEvent } from '@/models/security/alarms';
import { joinStates, type Asked } from '@/queries/asked';
import { refreshSecurity } from '@/queries/security';
import { usePull } from '@/queries/useLiveQuery';
import type { PagedList } from '@/queries/usePagedQuery';
import { SecurityEventTimeline } from './SecurityEventTimeline';

/** Beneath the header once the picture has moved away. */
const GROUND = '#262B36';
/** The header has its ground after this much scrolling. */
const FADE = 160;

type Props = {
  title: string;
  siteId: string;
  /** What the page can't do without. */
  of: Asked | readonly Asked[];
  /** A picture over the page's whole width, beneath the header. */
  hero?: ReactNode;
  /** The alarms with which the page ends. */
  events?: { title: string; list: PagedList<SecurityAlarmEvent> };
  /** In place of the content, when there is none. */
  empty?: ReactNode;
  children: ReactNode;
};

/** The frame of the security pages. */
export function SecurityTopicPage({ title, siteId, of, hero, events, empty, children }: Props) {
  const { bottom } = useSafeAreaInsets();
  const pull = usePull(() => refreshSecurity(siteId));
  const scrolled = useSharedValue(0);
  const backdrop = useAnimatedStyle(() => ({ opacity: Math.min(1, Math.max(0, scrolled.value / FADE)) }));
  const isReady = joinStates([of].flat()) === 'ready';
  const hasHero = Boolean(hero) && isReady;
  const paddingBottom = 24 + Math.max(bottom, 12);

  const header = <AppHeader title={title} />;
  return (
    <PageBackground>
      {!hasHero && header}
      {isReady && events && !empty ? (
        <SecurityEventTimeline
          {...events}
          pull={pull}
          onScrolled={(offset) => {
            scrolled.value = offset;
          }}
          contentStyle={{ paddingTop: hero ? 0 : 14, paddingBottom }}
        >
          {hero && <View style={{ marginHorizontal: -16, marginBottom: -10 }}>{hero}</View>}
          {children}
        </SecurityEventTimeline>
      ) : (
        <ScrollView
          showsVerticalScrollIndicator={false}
          refreshControl={<RefreshControl {...pull} tintColor={colors.quiet} />}
          contentContainerStyle={{ flexGrow: 1, paddingBottom }}
        >
          <LoadState of={of} inset>
            <View style={{ flexGrow: 1, gap: 24, padding: 16, paddingTop: 14 }}>{empty || children}</View>
          </LoadState>
        </ScrollView>
      )}
      {hasHero && (
        <View style={{ position: 'absolute', top: 0, left: 0, right: 0 }}>
          <Animated.View style={[{ position: 'absolute', top: 0, left: 0, right: 0, bottom: 0, backgroundColor: GROUND }, backdrop]} />
          {header}
        </View>
      )}
    </PageBackground>
  );
}
