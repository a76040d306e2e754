import { useState, type ReactNode } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useBackOnce } from '@/hooks/navigation';
import { CloseButton } from '@/components/ui/CloseButton';
import { LoadState } from '@/components/ui/LoadState';
import { PageBackground } from '@/components/ui/PageBackground';
import { Text } from '@/components/ui/Text';
import type { Asked } from '@/queries/asked';

const MARGIN = 10;
/** A legend on one line; longer ones are measured. */
const LEGEND_HEIGHT = 34;

type Props = {
  title: string;
  /** Stand above the chart. */
  controls?: ReactNode;
  /** What the chart shows. While it could not be read, the way to ask again stands in its place. */
  of?: Asked;
  /** Draws the chart at a height. */
  children?: (height: number) => ReactNode;
};

/** A chart over the whole screen, below its title and its controls. */
export function ViewerFrame({ title, controls, of, children }: Props) {
  const insets = useSafeAreaInsets();
  const close = useBackOnce({ withNavMask: true });
  const [room, setRoom] = useState(0);
  const [legendHeight, setLegendHeight] = useState(LEGEND_HEIGHT);
  const height = Math.max(0, room - legendHeight);
  return (
    <PageBackground
      style={{
        paddingTop: insets.top + MARGIN,
        paddingBottom: insets.bottom + MARGIN,
        paddingLeft: insets.left + MARGIN,
        paddingRight: insets.right + MARGIN,
        gap: 12,
      }}
    >
      <View style={{ height: 28, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 }}>
        <Text role="heading" aria-level={1} strong fontSize={18} lineHeight={24} numberOfLines={1} flexShrink={1}>
          {title}
        </Text>
        <CloseButton onPress={close} />
      </View>
      {controls}
      <View style={{ flex: 1 }} onLayout={({ nativeEvent }) => setRoom(Math.floor(nativeEvent.layout.height))}>
        {of?.state === 'failed' ? (
          <LoadState of={of} />
        ) : (
          room > 0 && (
            <View onLayout={({ nativeEvent }) => setLegendHeight(Math.max(0, Math.ceil(nativeEvent.layout.height) - height))}>{children?.(height)}</View>
          )
        )}
      </View>
    </PageBackground>
  );
}
