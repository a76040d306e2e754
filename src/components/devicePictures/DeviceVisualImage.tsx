/*
 * Shows a smart home device from its visual description. Curtains go to the animated masked
 * picture; other devices get a still picture, with a second one laid over it when the visual names
 * an overlay.
 */
import { memo } from 'react';
import { View } from 'react-native';
import type { EasingFunction } from 'react-native-reanimated';
import type { SmartHomeDeviceVisual } from '@/models/smartHome/deviceVisual';
import type { SmartHomePicture } from '@/models/smartHome/pictures';
import { DeviceSvg } from './DeviceSvg';
import { CurtainStateImage, type CurtainState } from './CurtainStateImage';
import { drawings } from './drawings';

/** One of the registry's pictures as it is. */
export const SmartHomeDevicePicture = memo(function SmartHomeDevicePicture({
  name,
  size,
  opacity,
}: {
  name: SmartHomePicture;
  size: number;
  opacity?: number;
}) {
  return (
    <DeviceSvg size={size} opacity={opacity}>
      {drawings[name]}
    </DeviceSvg>
  );
});

type Props = {
  visual: SmartHomeDeviceVisual;
  size: number;
  opacity?: number;
  curtainState?: CurtainState;
  curtainDuration?: number;
  curtainEasing?: EasingFunction;
};

/** A device in its present state: with its alarm over it, or as an open or closed curtain. */
export function DeviceVisualImage({ visual, size, opacity = 1, curtainState, curtainDuration, curtainEasing }: Props) {
  const { image, overlayImage, state, typeId, supportsCurtainMask } = visual;
  if (supportsCurtainMask) {
    // A state passed by the caller wins over the device's own; a device state other than 'on' or
    // 'off' becomes 'default'.
    const shown = curtainState ?? (state === 'on' || state === 'off' ? state : 'default');
    return <CurtainStateImage source={image} typeId={typeId} state={shown} size={size} duration={curtainDuration} easing={curtainEasing} />;
  }
  // The overlay's point at 5% of its width and 40% of its height lands on the centre of the
  // device. With size 100 the overlay is 76 wide and sits at left 46.2, top 19.6; the smoke
  // alarm's centre, 6 and 48 of 120, then falls on 50, 50.
  const overlaySize = 0.76 * size;
  return (
    <View pointerEvents="none" style={{ width: size, height: size }}>
      <SmartHomeDevicePicture name={image} size={size} opacity={opacity} />
      {overlayImage && (
        <View style={{ position: 'absolute', left: size / 2 - 0.05 * overlaySize, top: size / 2 - 0.4 * overlaySize }}>
          <SmartHomeDevicePicture name={overlayImage} size={overlaySize} />
        </View>
      )}
    </View>
  );
}
