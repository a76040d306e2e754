export { DEVICE_EMPTY_TEXT, isDeviceEmptyText, toDeviceDisplayText } from '@/lib/displayText';

/**
 * Lets a little of the background through, unlike the two below.
 */
export const DEVICE_V2_SURFACE_BG = 'rgba(37,43,54,0.86)';
export const DEVICE_V2_INNER_SURFACE_BG = '#252A34';
export const DEVICE_V2_PANEL_BG = '#282D37';
