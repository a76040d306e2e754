import { useFonts } from 'expo-font';

/** The typeface's two weights under the family names that the theme uses; true once they can be drawn or have failed. */
export function useAppFonts(): boolean {
  const [areLoaded, error] = useFonts({
    Inter: require('@expo-google-fonts/inter/500Medium/Inter_500Medium.ttf'),
    InterBold: require('@expo-google-fonts/inter/700Bold/Inter_700Bold.ttf'),
  });
  return areLoaded || Boolean(error);
}
