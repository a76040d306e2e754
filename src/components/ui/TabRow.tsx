import { useEffect, useState, type ReactNode } from 'react';
import { ScrollView, View, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { colors } from '@/lib/colors';
import { CountBadge } from './CountBadge';
import { Text } from './Text';
import { Touchable } from './Touchable';

const PADDING = 4;

type Tab<Key extends string> = { key: Key; label: string; badge?: number };

type Props<Key extends string> = {
  tabs: readonly Tab<Key>[];
  activeTab: Key;
  onTabChange: (key: Key) => void;
  /** "segments" share the width behind a moving thumb; "chips" take the room that they need and scroll sideways. */
  kind?: 'segments' | 'chips';
  /** A look of its own for each tab, in place of the kind's. */
  renderTab?: (tab: Tab<Key>, isSelected: boolean) => ReactNode;
  style?: StyleProp<ViewStyle>;
};

/** Several views of one page, side by side; one is chosen. */
export function TabRow<Key extends string>({ tabs, activeTab, onTabChange, kind = 'segments', renderTab, style }: Props<Key>) {
  const isChips = kind === 'chips';
  const buttons = tabs.map((tab) => {
    const isSelected = tab.key === activeTab;
    return (
      <Touchable
        key={tab.key}
        role="tab"
        aria-selected={isSelected}
        label={tab.badge ? `${tab.label}, ${tab.badge}` : tab.label}
        onPress={() => onTabChange(tab.key)}
        style={!isChips && { flex: 1 }}
      >
        {renderTab ? renderTab(tab, isSelected) : isChips ? <Chip tab={tab} isSelected={isSelected} /> : <Segment tab={tab} isSelected={isSelected} />}
      </Touchable>
    );
  });
  if (isChips) {
    return (
      <ScrollView horizontal role="tablist" showsHorizontalScrollIndicator={false} style={[{ flexGrow: 0 }, style]} contentContainerStyle={{ gap: 8 }}>
        {buttons}
      </ScrollView>
    );
  }
  if (renderTab) {
    return (
      <View role="tablist" style={[{ flexDirection: 'row' }, style]}>
        {buttons}
      </View>
    );
  }
  return (
    <Segments index={tabs.findIndex(({ key }) => key === activeTab)} count={tabs.length} style={style}>
      {buttons}
    </Segments>
  );
}

type LookProps = { tab: Tab<string>; isSelected: boolean };

function Segment({ tab: { label, badge = 0 }, isSelected }: LookProps) {
  return (
    <View style={{ paddingHorizontal: 8 }}>
      <Text kind="label" lineHeight={17} strong={isSelected} numberOfLines={2} textAlign="center" color={isSelected ? '$label' : '$secondaryLabel'}>
        {label}
      </Text>
      <View style={{ position: 'absolute', top: -14, right: 2 }}>
        <CountBadge count={badge} />
      </View>
    </View>
  );
}

function Chip({ tab: { label, badge = 0 }, isSelected }: LookProps) {
  return (
    <View
      style={{
        minHeight: 36,
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'center',
        gap: 6,
        paddingHorizontal: 14,
        borderRadius: 18,
        borderWidth: 1,
        borderColor: isSelected ? colors.accent : colors.line,
        backgroundColor: isSelected ? colors.accent : 'transparent',
      }}
    >
      <Text kind="label" numberOfLines={1} color={isSelected ? colors.text : '$secondaryLabel'}>
        {label}
      </Text>
      <CountBadge count={badge} />
    </View>
  );
}

type SegmentsProps = { index: number; count: number; style?: StyleProp<ViewStyle>; children: ReactNode };

/** The row with its thumb, which glides to the chosen tab. */
function Segments({ index, count, style, children }: SegmentsProps) {
  const [width, setWidth] = useState(0);
  const tabWidth = Math.max(0, (width - 2 * PADDING) / count);
  const position = useSharedValue(index);
  useEffect(() => {
    position.value = withTiming(index, { duration: 180 });
  }, [index, position]);
  const thumb = useAnimatedStyle(() => ({ transform: [{ translateX: position.value * tabWidth }] }));
  return (
    <View
      role="tablist"
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={[{ flexDirection: 'row', padding: PADDING, borderRadius: 14, backgroundColor: colors.card }, style]}
    >
      {index >= 0 && (
        <Animated.View
          style={[
            { position: 'absolute', top: PADDING, bottom: PADDING, left: PADDING, width: tabWidth, borderRadius: 10, backgroundColor: colors.raised },
            thumb,
          ]}
        />
      )}
      {children}
    </View>
  );
}
