import { useFocusEffect } from 'expo-router';
import { useCallback, useRef, useState } from 'react';
import { AppState } from 'react-native';
import { areSystemNotificationsEnabled, getPushTokensIfGranted, type PushTokens } from '@/platform/push';
import { useAppUiStore } from '@/stores/appUi';

/** Keeps the notification permission and the session's push tokens current while a screen is in view. */
export function useNotificationPermission() {
  const [notificationsEnabled, setNotificationsEnabled] = useState(false);
  const isFocused = useRef(false);
  const calls = useRef(0);

  const refreshNotificationPermission = useCallback(async (): Promise<PushTokens | null> => {
    const call = ++calls.current;
    const isLatest = () => call === calls.current;
    const isEnabled = await areSystemNotificationsEnabled();
    if (isLatest() && isFocused.current) setNotificationsEnabled(isEnabled);
    if (!isEnabled) return null;
    const tokens = await getPushTokensIfGranted();
    if (!(await areSystemNotificationsEnabled())) return null;
    if (isLatest()) useAppUiStore.getState().setPushTokens(tokens);
    return tokens;
  }, []);

  useFocusEffect(
    useCallback(() => {
      isFocused.current = true;
      let appState = AppState.currentState;
      const refresh = () => void refreshNotificationPermission().catch(() => {});
      refresh();
      const subscription = AppState.addEventListener('change', (next) => {
        if (next === 'active' && appState !== 'active') refresh();
        appState = next;
      });
      return () => {
        isFocused.current = false;
        subscription.remove();
      };
    }, [refreshNotificationPermission]),
  );

  return { notificationsEnabled, refreshNotificationPermission };
}
