/*
 * Draws a round picture from an address and falls back to an icon when there is no address or
 * loading it has failed.
 */
import { useState } from 'react';
import { Image, View } from 'react-native';
import { Icon } from '@/components/ui/Icon';
import { colors } from '@/lib/colors';
import { toSecureAddress } from '@/services/secureAddress';

/** A person's picture, or a figure where there is none. */
export function Avatar({ uri, size = 56 }: { uri?: string | null; size?: number }) {
  // Keeps the address that failed and not a mere flag, so a different uri is tried again.
  const [failedUri, setFailedUri] = useState<string | null>(null);
  const shape = { width: size, height: size, borderRadius: size / 2 };
  if (uri && uri !== failedUri) return <Image source={{ uri: toSecureAddress(uri) }} style={shape} onError={() => setFailedUri(uri)} />;
  return (
    <View style={[shape, { alignItems: 'center', justifyContent: 'center', backgroundColor: colors.raised }]}>
      <Icon name="account" size={size * 0.62} color={colors.pictogram} />
    </View>
  );
}
