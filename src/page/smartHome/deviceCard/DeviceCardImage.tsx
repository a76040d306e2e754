import type { ReactNode } from 'react';
import { View } from 'react-native';
import { DeviceVisualImage } from '@/components/devicePictures/DeviceVisualImage';
import type { SmartHomePicture } from '@/models/smartHome/pictures';
import { SMART_HOME_DEVICE_CARD_LAYOUT } from './deviceCardLayout';

export const DeviceCardImageBox = ({ children }: { children: ReactNode }) => (
  <View style={{ width: '100%', paddingVertical: 4, alignItems: 'flex-start' }}>{children}</View>
);

/** A picture where the device cards have theirs. */
export const DeviceCardImage = ({ source, overlayImage }: { source: SmartHomePicture; overlayImage?: SmartHomePicture }) => (
  <DeviceCardImageBox>
    <DeviceVisualImage
      visual={{ image: source, overlayImage, state: 'default', typeId: '', supportsCurtainMask: false }}
      size={SMART_HOME_DEVICE_CARD_LAYOUT.imageSize}
    />
  </DeviceCardImageBox>
);
