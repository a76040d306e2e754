import { useEffect } from 'react';
import { hideNativeSplash } from '@/platform/splashScreen';
import { useAuthStore } from '@/stores/auth';
import { finishStartupSplash } from './signal';

/** Hands over from the native splash once the stored sign-in has been read. */
export function StartupSplash() {
  const authInitialized = useAuthStore((state) => state.authInitialized);
  useEffect(() => {
    if (!authInitialized) return;
    hideNativeSplash();
    finishStartupSplash();
  }, [authInitialized]);
  return null;
}
