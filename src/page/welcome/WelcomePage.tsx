import { useRouter } from 'expo-router';
import { StatusBar } from 'expo-status-bar';
import { useCallback, useEffect, useState } from 'react';
import { View } from 'react-native';
import { colors } from '@/lib/colors';
import { useQuonSplash } from '@/splash/useQuonSplash';
import { useAuthStore } from '@/stores/auth';

/** Plays the logo animation, then opens the app. */
export function WelcomePage() {
  const router = useRouter();
  const authInitialized = useAuthStore((state) => state.authInitialized);
  const isSignedIn = useAuthStore((state) => Boolean(state.user.token));
  const QuonSplash = useQuonSplash(true);
  const [isOver, setIsOver] = useState(false);
  const finish = useCallback(() => setIsOver(true), []);
  const isDone = isOver || QuonSplash === null;

  useEffect(() => {
    if (isDone && authInitialized) router.replace(isSignedIn ? '/home' : '/page/auth/login');
  }, [isDone, authInitialized, isSignedIn, router]);

  return (
    <View style={{ flex: 1, backgroundColor: colors.page }}>
      <StatusBar style="light" />
      {QuonSplash && <QuonSplash onComplete={finish} />}
    </View>
  );
}
