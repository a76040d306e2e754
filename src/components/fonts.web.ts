/** Browsers take the small compressed files; Chinese text uses the system's own typeface. */
export const fontFiles = {
  Inter: require('@fontsource/inter/files/inter-latin-500-normal.woff2'),
  InterBold: require('@fontsource/inter/files/inter-latin-700-normal.woff2'),
};
