import { BottomSheetModalProvider } from '@gorhom/bottom-sheet';
import { DarkTheme, DefaultTheme, router, Stack, ThemeProvider, usePathname } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { useEffect, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { AppState, useColorScheme } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { useTheme } from '@tamagui/core';
import { HeaderBackground } from '@/components/ui/AppHeader';
import { syncDeviceLanguage } from '@/i18n';
import { setPageLanguage } from '@/platform/pageLanguage';
import { useUser } from '@/stores/useUser';
import { isPublicRoute } from './publicRoutes';

/** A swipe back must not leave these. */
const screensWithoutSwipeBack = ['(tabs)', 'page/auth/login', 'page/home/index', 'page/ai/index'];

/** The interface speaks the phone's language, also after it changed in the background. */
function useDeviceLanguage() {
  const { language } = useTranslation().i18n;
  useEffect(() => setPageLanguage(language), [language]);
  useEffect(() => {
    void syncDeviceLanguage();
    const subscription = AppState.addEventListener('change', (state) => {
      if (state === 'active') void syncDeviceLanguage();
    });
    return () => subscription.remove();
  }, []);
}

export function RootLayoutNav({ isForceUpdateRequired }: { isForceUpdateRequired: boolean }) {
  const { t } = useTranslation();
  const { user, themeMode, authInitialized } = useUser();
  const path = usePathname();
  const phoneScheme = useColorScheme();
  const background = useTheme().background.get();
  useDeviceLanguage();

  const mustSignIn = authInitialized && !isForceUpdateRequired && !user.token && !isPublicRoute(path);
  useEffect(() => {
    if (mustSignIn) router.replace('/page/auth/login');
  }, [mustSignIn, path]);

  const isDark = themeMode === 'dark' || (themeMode === 'system' && phoneScheme === 'dark');
  const theme = useMemo(() => {
    const base = isDark ? DarkTheme : DefaultTheme;
    return { ...base, colors: { ...base.colors, background } };
  }, [isDark, background]);

  if (!authInitialized && !isForceUpdateRequired) return null;
  return (
    <ThemeProvider value={theme}>
      <StatusBar style={isDark ? 'light' : 'dark'} />
      <GestureHandlerRootView
        style={{ flex: 1, backgroundColor: background }}
        pointerEvents={isForceUpdateRequired ? 'none' : 'auto'}
        aria-hidden={isForceUpdateRequired}
        importantForAccessibility={isForceUpdateRequired ? 'no-hide-descendants' : 'auto'}
      >
        <BottomSheetModalProvider>
          <Stack screenOptions={{ headerShown: false, headerTintColor: '#fff', animation: 'none', headerTitleAlign: 'center' }}>
            {screensWithoutSwipeBack.map((name) => (
              <Stack.Screen key={name} name={name} options={{ gestureEnabled: false }} />
            ))}
            <Stack.Screen name="+not-found" options={{ headerShown: true }} />
            <Stack.Screen
              name="page/scan/index"
              options={{
                headerShown: true,
                title: t('scan.title'),
                headerBackground: () => <HeaderBackground />,
                presentation: 'modal',
                animation: 'slide_from_right',
                gestureEnabled: true,
                gestureDirection: 'horizontal',
                contentStyle: { backgroundColor: background },
              }}
            />
          </Stack>
        </BottomSheetModalProvider>
      </GestureHandlerRootView>
    </ThemeProvider>
  );
}
