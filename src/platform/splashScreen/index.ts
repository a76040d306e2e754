import * as SplashScreen from 'expo-splash-screen';
import * as SystemUI from 'expo-system-ui';

/** Keeps the native splash until it is asked to go; it then fades out. */
export function holdNativeSplash(fadeMs: number) {
  SplashScreen.setOptions({ fade: true, duration: fadeMs });
  SplashScreen.preventAutoHideAsync().catch(() => {});
}

export function hideNativeSplash() {
  SplashScreen.hideAsync().catch(() => {});
}

export function setWindowBackground(color: string) {
  SystemUI.setBackgroundColorAsync(color).catch(() => {});
}
