import { useWindowDimensions } from 'react-native';

/** False in windows that stay upright, as in browsers and while the phone turns. */
export function useIsWide(): boolean {
  const { width, height } = useWindowDimensions();
  return width > height;
}
