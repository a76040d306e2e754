import { useNavigation } from 'expo-router';
import { useCallback } from 'react';
import { leaveScreen } from '@/hooks/navigation';

/** Leaves the page once its work is done; who went back during a slow answer stays where they are. */
export function useLeavePage() {
  const navigation = useNavigation();
  return useCallback(() => {
    if (navigation.isFocused()) leaveScreen();
  }, [navigation]);
}
