import { getSmartHomeDeviceType } from '@/models/smartHome/deviceRegistry';
import { deviceImageByKind, type SmartHomePicture } from '@/models/smartHome/pictures';

/** The picture beside an action, or beside a device to choose for one. */
export const resolveSceneActionImageSource = ({ deviceType }: { deviceType?: unknown }): SmartHomePicture =>
  getSmartHomeDeviceType(deviceType)?.listImage ?? deviceImageByKind.default;
