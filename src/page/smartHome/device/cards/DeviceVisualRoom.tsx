/*
 * Draws the device's picture in a box of fixed height with the room's name below it. Children
 * share the picture's box, so that an overlay can be placed relative to it.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { EasingFunction } from 'react-native-reanimated';
import type { CurtainState } from '@/components/devicePictures/CurtainStateImage';
import { DeviceVisualImage } from '@/components/devicePictures/DeviceVisualImage';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import type { SmartHomeDeviceVisual } from '@/models/smartHome/deviceVisual';

type Props = {
  visual: SmartHomeDeviceVisual;
  roomName: string;
  /**
   * The curtain props are gathered by the rest parameter and handed to the picture. A new prop
   * that isn't destructured by name would go there too.
   */
  curtainState?: CurtainState;
  curtainDuration?: number;
  curtainEasing?: EasingFunction;
  /** Drawn over the picture. */
  children?: ReactNode;
};

/** The device as it is now, above the name of its room. */
export function DeviceVisualRoom({ visual, roomName, children, ...curtain }: Props) {
  // A second image widens the box from 204 to 260; the height stays 188, so the room's name
  // doesn't move.
  return (
    <View style={{ alignItems: 'center', gap: 8 }}>
      <View style={{ width: visual.overlayImage ? 260 : 204, height: 188, alignItems: 'center', justifyContent: 'center' }}>
        <DeviceVisualImage visual={visual} size={176} {...curtain} />
        {children}
      </View>
      <Text strong fontSize={18} lineHeight={24} color={colors.quiet} textAlign="center">
        {roomName}
      </Text>
    </View>
  );
}
