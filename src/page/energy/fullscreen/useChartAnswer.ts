import { useIsFocused } from 'expo-router';
import { useEffect, useState } from 'react';
import { useLatestAnswer } from '@/hooks/useLatestAnswer';
import { useUser } from '@/stores/useUser';

const REFRESH_MS = 300_000;

/** Whether the viewer may ask the service, and a count that rises every five minutes while it may. */
export function useRefreshes(): { isActive: boolean; refreshToken: number } {
  const { user } = useUser();
  const isFocused = useIsFocused();
  const isActive = isFocused && Boolean(user.token);
  const [refreshToken, setRefreshToken] = useState(0);
  useEffect(() => {
    if (!isActive) return undefined;
    const timer = setInterval(() => setRefreshToken((count) => count + 1), REFRESH_MS);
    return () => clearInterval(timer);
  }, [isActive]);
  return { isActive, refreshToken };
}

/** The service's answer to a choice; a choice with a gap asks nothing. */
export function useChartAnswer<T>(name: string, choice: readonly (string | number)[], read: (signal: AbortSignal) => Promise<T>) {
  const { isActive, refreshToken } = useRefreshes();
  return useLatestAnswer({ name, key: isActive && !choice.includes('') ? choice.join(' ') : '', refreshToken, read });
}
