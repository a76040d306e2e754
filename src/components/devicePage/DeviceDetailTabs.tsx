import { Pressable, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Text } from '../ui/Text';
import { GradientBar } from './GradientBar';

type Props = { tabs: { key: string; label: string }[]; activeTab: string; onTabChange: (key: string) => void };

/** The tab bar at the bottom of a device page. */
export function DeviceDetailTabs({ tabs, activeTab, onTabChange }: Props) {
  const { bottom } = useSafeAreaInsets();
  return (
    <View role="tablist" style={{ flexDirection: 'row', paddingBottom: Math.max(bottom, 12), backgroundColor: '#30333B' }}>
      {tabs.map(({ key, label }) => {
        const isSelected = key === activeTab;
        return (
          <Pressable
            key={key}
            role="tab"
            aria-selected={isSelected}
            onPress={() => onTabChange(key)}
            style={({ pressed }) => ({
              flex: 1,
              alignItems: 'center',
              gap: 7,
              paddingTop: 18,
              paddingBottom: 13,
              backgroundColor: isSelected ? '#292C34' : 'transparent',
              opacity: pressed ? 0.7 : 1,
            })}
          >
            <Text strong fontSize={15} lineHeight={20} numberOfLines={1} color={isSelected ? '#fff' : '#b8bec9'}>
              {label}
            </Text>
            <GradientBar width={12} height={3} visible={isSelected} />
          </Pressable>
        );
      })}
    </View>
  );
}
