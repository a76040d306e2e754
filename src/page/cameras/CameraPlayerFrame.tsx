import type { ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

/** Stays for the header, the tabs and a row of what they hold when the screen lies on its side. */
const ROOM_BELOW = 200;
const LEAST_HEIGHT = 180;

export function CameraPlayerFrame({ fullscreen, children }: { fullscreen: boolean; children: ReactNode }) {
  const { height } = useWindowDimensions();
  const inline = [styles.inline, { maxHeight: Math.max(LEAST_HEIGHT, height - ROOM_BELOW) }];
  return <View style={[styles.frame, fullscreen ? styles.large : inline]}>{children}</View>;
}

const styles = StyleSheet.create({
  frame: { flexShrink: 0, alignItems: 'center', justifyContent: 'center', overflow: 'hidden', backgroundColor: '#000' },
  inline: { width: '100%', aspectRatio: 16 / 9 },
  large: { ...StyleSheet.absoluteFill, zIndex: 1000 },
});
