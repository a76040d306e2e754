import { BottomSheetModalProvider } from '@gorhom/bottom-sheet';
import { DarkTheme, DefaultTheme, router, Stack, ThemeProvider, useNavigationContainerRef, usePathname, useSegments } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { Fragment, useEffect, useMemo, useRef, type ReactElement } from 'react';
import { useTranslation } from 'react-i18next';
import { AppState, useColorScheme, View } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { useTheme } from '@tamagui/core';
import { HeaderBackground } from '@/components/ui/AppHeader';
import { BackButton } from '@/components/ui/BackButton';
import { tellFirstPage } from '@/hooks/navigation';
import { syncDeviceLanguage } from '@/i18n';
import { colors } from '@/lib/colors';
import { setPageLanguage } from '@/platform/pageLanguage';
import { useAppUiStore } from '@/stores/appUi';
import { useAuthStore } from '@/stores/auth';
import { SheetGround } from './SheetGround';
import { LateAssistant } from './LateAssistant';
import { getSessionRoute, isPublicScreen } from './publicRoutes';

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

/** The screens that lie one on the other; the router's own list lies in a route of its own. */
const getScreens = (navigation: ReturnType<typeof useNavigationContainerRef>) => navigation.getRootState()?.routes[0]?.state?.routes ?? [];

/** Tells whether the page in front is the first that anybody has seen since the app was opened. */
function useFirstPage() {
  const path = usePathname();
  const isOnTab = useSegments()[0] === '(tabs)';
  const navigation = useNavigationContainerRef();
  const areTabsSeen = useRef(false);
  useEffect(() => {
    areTabsSeen.current ||= isOnTab;
    tellFirstPage(!areTabsSeen.current && getScreens(navigation).length <= 2);
  }, [path, isOnTab, navigation]);
}

/** Leads to the sign-in screen without a sign-in, and away from it with one. Nothing of the other side stays below for the back key. */
function useSessionRoute(isActive: boolean) {
  const isSignedIn = useAuthStore((state) => Boolean(state.user.token));
  const path = usePathname();
  const navigation = useNavigationContainerRef();
  const isPlaced = useRef(false);
  const wasSignedIn = useRef(isSignedIn);
  useEffect(() => {
    if (!isActive) return;
    // On a phone the path is "/" at first, also when a link to some screen has started the app; the true one follows.
    const screen = navigation.getCurrentRoute() as { name: string } | undefined;
    if (!isPlaced.current && path === '/' && screen && screen.name !== 'index') return;
    isPlaced.current = true;
    const route = getSessionRoute(path, { isSignedIn, hasLeft: wasSignedIn.current && !isSignedIn });
    wasSignedIn.current = isSignedIn;
    if (!route) return;
    // The router itself doesn't know at first of the tabs below.
    if (router.canDismiss() || getScreens(navigation).length > 1) router.dismissAll();
    router.replace(route);
  }, [isActive, isSignedIn, path, navigation]);
}

/** A screen belongs to who is signed in: it goes with them, and the next user starts it anew. */
function ScreenOfSession({ name, children }: { name: string; children: ReactElement }) {
  const token = useAuthStore((state) => state.user.token);
  if (isPublicScreen(name)) return children;
  return token ? <Fragment key={token}>{children}</Fragment> : null;
}

export function RootLayoutNav({ isForceUpdateRequired }: { isForceUpdateRequired: boolean }) {
  const { t } = useTranslation();
  const themeMode = useAppUiStore((state) => state.themeMode);
  const authInitialized = useAuthStore((state) => state.authInitialized);
  const phoneScheme = useColorScheme();
  const background = useTheme().background.get();
  useDeviceLanguage();
  useFirstPage();
  useSessionRoute(authInitialized && !isForceUpdateRequired);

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
          <SheetGround>
            <Stack
              screenOptions={{ headerShown: false, headerTintColor: colors.text, animation: 'none', headerTitleAlign: 'center' }}
              screenLayout={({ route, children }) => <ScreenOfSession name={route.name}>{children}</ScreenOfSession>}
            >
              {screensWithoutSwipeBack.map((name) => (
                <Stack.Screen key={name} name={name} options={{ gestureEnabled: false }} />
              ))}
              <Stack.Screen
                name="page/scan/index"
                options={{
                  headerShown: true,
                  title: t('scan.title'),
                  headerBackground: () => <HeaderBackground />,
                  headerLeft: () => (
                    <View style={{ paddingHorizontal: 12 }}>
                      <BackButton />
                    </View>
                  ),
                  presentation: 'modal',
                  animation: 'slide_from_right',
                  gestureEnabled: true,
                  gestureDirection: 'horizontal',
                  contentStyle: { backgroundColor: background },
                }}
              />
            </Stack>
          </SheetGround>
        </BottomSheetModalProvider>
        <LateAssistant isEnabled={authInitialized && !isForceUpdateRequired} />
      </GestureHandlerRootView>
    </ThemeProvider>
  );
}
