/**
 * Fixed colour strings for device pages; the first background is 86% opaque, so what lies behind
 * shows through.
 */
export const DEVICE_V2_SURFACE_BG = 'rgba(37,43,54,0.86)';
export const DEVICE_V2_INNER_SURFACE_BG = '#252A34';
export const DEVICE_V2_PANEL_BG = '#282D37';

/** Of the device pages' own controls. */
export const deviceColors = {
  quiet: '#A4A7AE',
  emptyText: '#AAB2BF',
  tabBar: '#30333B',
  tabChosen: '#292C34',
  tabQuiet: '#b8bec9',
} as const;
