/*
 * Gives just the image of a device model's visual, or undefined when no visual is resolved.
 */
import type { Loose } from '@/lib/read';
import { resolveSmartHomeDeviceModelVisual, type SmartHomeVisualOptions } from '../deviceVisual';

export const resolveSmartHomeDeviceModelImage = (device: Loose | null | undefined, options?: SmartHomeVisualOptions) =>
  resolveSmartHomeDeviceModelVisual(device, options)?.image;
