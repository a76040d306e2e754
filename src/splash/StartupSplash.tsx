import { StatusBar } from 'expo-status-bar';
import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { useReducedMotion } from 'react-native-reanimated';
import { hideNativeSplash } from '@/platform/splashScreen';
import { useAuthStore } from '@/stores/auth';
import { beginStartupSplash, finishStartupSplash } from '@/stores/startupSplash';
import { useQuonSplash } from './useQuonSplash';

/** A stuck animation never keeps anyone out of the app for longer. */
const GIVE_UP_AFTER = 8000;

/** Covers the app with the logo animation once the stored sign-in has been read; the app goes on loading behind it. */
export function StartupSplash() {
  const authInitialized = useAuthStore((state) => state.authInitialized);
  const QuonSplash = useQuonSplash(authInitialized);
  const [isDone, setIsDone] = useState(false);
  const isStill = useReducedMotion();
  const isPlaying = Boolean(QuonSplash) && !isDone;

  const isNativeSplashHidden = useRef(false);
  const handOver = useCallback(() => {
    if (isNativeSplashHidden.current) return;
    isNativeSplashHidden.current = true;
    hideNativeSplash();
  }, []);
  const complete = useCallback(() => {
    handOver();
    setIsDone(true);
  }, [handOver]);

  useEffect(() => {
    if (QuonSplash === null) complete();
  }, [QuonSplash, complete]);

  const isCovering = authInitialized && !isDone;
  // Before the effects of what it covers, such as a toast that the app begins with.
  useLayoutEffect(() => {
    if (!isCovering) return;
    beginStartupSplash();
    return finishStartupSplash;
  }, [isCovering]);

  useEffect(() => {
    if (!isPlaying) return;
    const giveUp = setTimeout(() => {
      console.warn('[StartupSplash] 开屏动画超时，跳过');
      complete();
    }, GIVE_UP_AFTER);
    return () => clearTimeout(giveUp);
  }, [isPlaying, complete]);

  useEffect(() => handOver, [handOver]);

  if (!isCovering) return null;
  return (
    <View style={styles.overlay} accessibilityViewIsModal>
      {!isStill && <Image source={require('../../assets/splash.png')} style={styles.poster} resizeMode="contain" />}
      <StatusBar style="light" />
      {QuonSplash && <QuonSplash onFirstFrame={handOver} onComplete={complete} />}
    </View>
  );
}

const styles = StyleSheet.create({
  overlay: { ...StyleSheet.absoluteFill, backgroundColor: '#000', zIndex: 1000, elevation: 1000 },
  poster: { ...StyleSheet.absoluteFill, width: '100%', height: '100%' },
});
