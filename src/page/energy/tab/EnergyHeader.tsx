/*
 * Puts the site button, the message button and the add button in one translucent bar.
 */
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AddDeviceButton } from '@/components/AddDeviceButton';
import { MessageButton } from '@/components/MessageButton';
import { SiteButton } from '@/components/SiteButton';

export function EnergyHeader({ siteId, siteName }: { siteId: string; siteName: string }) {
  // The inset goes into both the minimum height and the top padding, so the buttons keep their 56:
  // an inset of 44 makes the bar at least 100 high.
  const { top } = useSafeAreaInsets();
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: 18,
        minHeight: 56 + top,
        paddingTop: top,
        paddingHorizontal: 18,
        borderBottomLeftRadius: 16,
        borderBottomRightRadius: 16,
        backgroundColor: 'rgba(21,23,29,0.72)',
      }}
    >
      <SiteButton name={siteName} />
      <MessageButton />
      <AddDeviceButton siteId={siteId} />
    </View>
  );
}
