/** Of the device pages' own surfaces and controls. */
export const deviceColors = {
  surface: 'rgba(37,43,54,0.86)',
  innerSurface: '#252A34',
  panel: '#282D37',
  quiet: '#A4A7AE',
  emptyText: '#AAB2BF',
  tabBar: '#30333B',
  tabChosen: '#292C34',
  tabQuiet: '#b8bec9',
} as const;
