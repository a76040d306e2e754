import { useFonts } from 'expo-font';

// The bold file must not be thickened again when bold text asks for its weight, which Chinese text needs.
document.documentElement.style.fontSynthesis = 'none';

/**
 * Browsers take the small compressed files; Chinese text uses the system's own typeface.
 * A browser holds a text back until its font has come, so the app needn't wait.
 */
export function useAppFonts(): boolean {
  useFonts({
    Inter: require('@fontsource/inter/files/inter-latin-500-normal.woff2'),
    InterBold: require('@fontsource/inter/files/inter-latin-700-normal.woff2'),
  });
  return true;
}
