/*
 * Draws the tabs as equal labels with a short bar under the selected one, and leaves the switching
 * to the caller through the props handed on to TabRow. The bar is rendered under the unselected
 * labels too, only invisible, so a label doesn't shift when its tab is chosen.
 */
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors } from '@/lib/colors';
import { TabRow } from '../ui/TabRow';
import { Text } from '../ui/Text';
import { deviceColors } from './deviceColors';
import { GradientBar } from './GradientBar';

type Props = { tabs: readonly { key: string; label: string }[]; activeTab: string; onTabChange: (key: string) => void };

/** The tab bar at the bottom of a device page. */
export function DeviceDetailTabs(props: Props) {
  // The lower padding is at least 12: an inset of 34 gives 34, while a phone without an inset
  // gives 12 rather than 0.
  const { bottom } = useSafeAreaInsets();
  return (
    <TabRow
      {...props}
      style={{ paddingBottom: Math.max(bottom, 12), backgroundColor: deviceColors.tabBar }}
      renderTab={({ label }, isSelected) => (
        <View style={{ alignItems: 'center', gap: 7, paddingTop: 18, paddingBottom: 13, backgroundColor: isSelected ? deviceColors.tabChosen : 'transparent' }}>
          <Text
            strong
            fontSize={15}
            lineHeight={20}
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.7}
            color={isSelected ? colors.text : deviceColors.tabQuiet}
          >
            {label}
          </Text>
          <GradientBar width={12} height={3} visible={isSelected} />
        </View>
      )}
    />
  );
}
