import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { BlurredPicture } from '@/components/cameras/BlurredPicture';

function Snapshot({ uri }: { uri: string }) {
  const [isLoaded, setLoaded] = useState(false);
  return (
    <Image
      source={{ uri }}
      resizeMode="cover"
      onLoad={() => setLoaded(true)}
      onError={() => setLoaded(false)}
      style={[StyleSheet.absoluteFill, { opacity: isLoaded ? 1 : 0 }]}
    />
  );
}

/** Fills its parent where a camera's picture is not there yet: with its last still, or a blurred view until one has loaded. `shade` darkens it. */
export function CameraLoadingCover({ uri, shade = 0.3 }: { uri?: string; shade?: number }) {
  return (
    <View aria-hidden pointerEvents="none" style={[StyleSheet.absoluteFill, { overflow: 'hidden' }]}>
      <BlurredPicture />
      {uri && <Snapshot key={uri} uri={uri} />}
      <View style={[StyleSheet.absoluteFill, { backgroundColor: `rgba(0,0,0,${shade})` }]} />
    </View>
  );
}
