import { useEffect, useState } from 'react';
import { Pressable, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { CountBadge } from './CountBadge';
import { Text } from './Text';

const PADDING = 4;

type Props<Key extends string> = {
  tabs: readonly { key: Key; label: string; badge?: number }[];
  activeTab: Key;
  onTabChange: (key: Key) => void;
};

/** Two to four views of one page, side by side. */
export function SegmentedTabs<Key extends string>({ tabs, activeTab, onTabChange }: Props<Key>) {
  const [width, setWidth] = useState(0);
  const tabWidth = Math.max(0, (width - 2 * PADDING) / tabs.length);
  const index = tabs.findIndex(({ key }) => key === activeTab);
  const position = useSharedValue(index);
  useEffect(() => {
    position.value = withTiming(index, { duration: 180 });
  }, [index, position]);
  const thumb = useAnimatedStyle(() => ({ transform: [{ translateX: position.value * tabWidth }] }));

  return (
    <View
      role="tablist"
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={{ flexDirection: 'row', padding: PADDING, borderRadius: 14, backgroundColor: 'rgba(255,255,255,0.06)' }}
    >
      {index >= 0 && (
        <Animated.View
          style={[
            {
              position: 'absolute',
              top: PADDING,
              bottom: PADDING,
              left: PADDING,
              width: tabWidth,
              borderRadius: 10,
              backgroundColor: 'rgba(255,255,255,0.14)',
            },
            thumb,
          ]}
        />
      )}
      {tabs.map(({ key, label, badge = 0 }) => {
        const isSelected = key === activeTab;
        return (
          <Pressable
            key={key}
            role="tab"
            aria-selected={isSelected}
            aria-label={badge > 0 ? `${label}, ${badge}` : label}
            onPress={() => onTabChange(key)}
            style={({ pressed }) => ({
              flex: 1,
              minHeight: 44,
              alignItems: 'center',
              justifyContent: 'center',
              paddingHorizontal: 8,
              opacity: pressed ? 0.7 : 1,
            })}
          >
            <Text kind="label" lineHeight={17} strong={isSelected} numberOfLines={2} textAlign="center" color={isSelected ? '$label' : '$secondaryLabel'}>
              {label}
            </Text>
            <View style={{ position: 'absolute', top: -6, right: 2 }}>
              <CountBadge count={badge} />
            </View>
          </Pressable>
        );
      })}
    </View>
  );
}
