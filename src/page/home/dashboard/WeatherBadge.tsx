import { useEffect, useState } from 'react';
import { Image, View } from 'react-native';
import { Text } from '@/components/ui/Text';
import { toText } from '@/lib/text';
import { getClimate, type Climate } from '@/services/api/common';

/** The weather at the site; nothing while it is unknown. */
export function WeatherBadge({ siteId }: { siteId: string }) {
  const [climate, setClimate] = useState<Climate | null>(null);
  useEffect(() => {
    let isCurrent = true;
    getClimate(siteId).then(
      ({ data }) => isCurrent && setClimate(data ?? null),
      () => {},
    );
    return () => {
      isCurrent = false;
    };
  }, [siteId]);
  const icon = toText(climate?.weatherIcon);
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 24 }}>
      {icon ? <Image source={{ uri: icon }} aria-hidden style={{ width: 22, height: 22 }} /> : null}
      <Text kind="label" figures tone="secondary">
        {toText(climate?.temperature)}
      </Text>
    </View>
  );
}
