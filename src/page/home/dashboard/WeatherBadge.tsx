/*
 * Reads the climate of a site and shows its icon and temperature in one row. The icon's address
 * passes through `toSecureAddress` first, and without one no image is drawn; the minimum height
 * keeps the row from collapsing meanwhile.
 */
import { Image, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { toText } from '@/lib/text';
import { useClimate } from '@/queries/common';
import { toSecureAddress } from '@/services/secureAddress';

/** The weather at the site; nothing while it is unknown. */
export function WeatherBadge({ siteId }: { siteId: string }) {
  const { data: climate } = useClimate(siteId);
  const icon = toSecureAddress(toText(climate?.weatherIcon));
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 24 }}>
      {icon ? <Image source={{ uri: icon }} aria-hidden style={{ width: 22, height: 22 }} /> : null}
      <Text kind="label" figures tone="secondary">
        {toText(climate?.temperature)}
      </Text>
    </View>
  );
}
