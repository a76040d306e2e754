/** Shown in place of a missing value on the energy pages. */
export const DEVICE_EMPTY_TEXT = '--';

export const DEVICE_V2_SURFACE_BG = 'rgba(37,43,54,0.86)';
export const DEVICE_V2_INNER_SURFACE_BG = '#252A34';
export const DEVICE_V2_PANEL_BG = '#282D37';
