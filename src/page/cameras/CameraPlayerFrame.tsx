import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

export function CameraPlayerFrame({ fullscreen, children }: { fullscreen: boolean; children: ReactNode }) {
  return <View style={[styles.frame, fullscreen ? styles.large : styles.inline]}>{children}</View>;
}

const styles = StyleSheet.create({
  frame: { flexShrink: 0, alignItems: 'center', justifyContent: 'center', overflow: 'hidden', backgroundColor: '#000' },
  inline: { width: '100%', aspectRatio: 16 / 9 },
  large: { ...StyleSheet.absoluteFill, zIndex: 1000 },
});
