/** The typeface's two weights under the family names that the theme uses. */
export const fontFiles = {
  Inter: require('@expo-google-fonts/inter/500Medium/Inter_500Medium.ttf'),
  InterBold: require('@expo-google-fonts/inter/700Bold/Inter_700Bold.ttf'),
};
