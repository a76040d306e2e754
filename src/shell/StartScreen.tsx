import { Redirect } from 'expo-router';
import { useAuthStore } from '@/stores/auth';

/** The route "/": home for who is signed in, sign-in for everybody else. */
export function StartScreen() {
  const authInitialized = useAuthStore((state) => state.authInitialized);
  const hasToken = useAuthStore((state) => Boolean(state.user.token));
  if (!authInitialized) return null;
  return <Redirect href={hasToken ? '/home' : '/page/auth/login'} />;
}
