import { useFocusEffect } from 'expo-router';
import { useCallback, useLayoutEffect, useMemo, useRef } from 'react';
import { AppState } from 'react-native';
import { createSdkStart } from '@/queries/cameraStart';

/** Gives the camera maker's access token for a site, and starts the maker's module where needed. */
export function useCameraSdk(scopeKey: string): () => Promise<string> {
  const latest = useRef(scopeKey);
  useLayoutEffect(() => {
    latest.current = scopeKey;
  });
  const isFocused = useRef(false);
  useFocusEffect(
    useCallback(() => {
      isFocused.current = true;
      return () => {
        isFocused.current = false;
      };
    }, []),
  );
  return useMemo(() => createSdkStart(() => isFocused.current && latest.current === scopeKey && AppState.currentState === 'active'), [scopeKey]);
}
