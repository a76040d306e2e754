import type { ReactNode } from 'react';
import { RefreshControl, ScrollView, View, type NativeScrollEvent, type NativeSyntheticEvent } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppHeader } from '@/components/ui/AppHeader';
import { LoadState } from '@/components/ui/LoadState';
import { PageBackground } from '@/components/ui/PageBackground';
import { colors } from '@/components/ui/colors';
import { usePull, type LoadingState } from '@/queries/useLiveQuery';
import { refreshSecurity } from '@/queries/security';

/** Beneath the header once the picture has moved away. */
const GROUND = '#262B36';
/** The header has its ground after this much scrolling. */
const FADE = 160;
/** This close to the end the next page is asked for. */
const NEAR_END = 120;

type Props = {
  title: string;
  homeId: string;
  /** Of what the page can't do without. */
  state: LoadingState;
  onRetry: () => void;
  /** A picture over the page's whole width, beneath the header. */
  hero?: ReactNode;
  /** The end of the page comes into view. */
  onEnd?: () => void;
  /** In place of the content, when there is none. */
  empty?: ReactNode;
  children: ReactNode;
};

/** The frame of the security pages. */
export function SecurityTopicPage({ title, homeId, state, onRetry, hero, onEnd, empty, children }: Props) {
  const { bottom } = useSafeAreaInsets();
  const pull = usePull(() => refreshSecurity(homeId));
  const scrolled = useSharedValue(0);
  const backdrop = useAnimatedStyle(() => ({ opacity: Math.min(1, Math.max(0, scrolled.value / FADE)) }));
  const hasHero = Boolean(hero) && state === 'ready';

  function onScroll({ nativeEvent: { contentOffset, contentSize, layoutMeasurement } }: NativeSyntheticEvent<NativeScrollEvent>) {
    scrolled.value = contentOffset.y;
    if (contentOffset.y + layoutMeasurement.height >= contentSize.height - NEAR_END) onEnd?.();
  }
  const header = <AppHeader title={title} />;
  return (
    <PageBackground>
      {!hasHero && header}
      <ScrollView
        showsVerticalScrollIndicator={false}
        scrollEventThrottle={16}
        onScroll={onScroll}
        refreshControl={<RefreshControl {...pull} tintColor={colors.quiet} />}
        contentContainerStyle={{ flexGrow: 1, paddingBottom: 24 + Math.max(bottom, 12) }}
      >
        <LoadState state={homeId ? state : 'empty'} onRetry={onRetry} inset>
          {hero}
          <View style={{ flexGrow: 1, gap: 24, padding: 16, paddingTop: 14 }}>{empty || children}</View>
        </LoadState>
      </ScrollView>
      {hasHero && (
        <View style={{ position: 'absolute', top: 0, left: 0, right: 0 }}>
          <Animated.View style={[{ position: 'absolute', top: 0, left: 0, right: 0, bottom: 0, backgroundColor: GROUND }, backdrop]} />
          {header}
        </View>
      )}
    </PageBackground>
  );
}
