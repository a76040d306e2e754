import { useNavigation } from 'expo-router';
import { useCallback } from 'react';
import { leaveScreen } from './navigation';

/** Goes back from the page that calls it, home unless `leave` goes elsewhere; does nothing once the user has left it, so late answers close no other page. */
export function useLeavePage(leave = leaveScreen): () => void {
  const navigation = useNavigation();
  return useCallback(() => {
    if (navigation.isFocused()) leave();
  }, [navigation, leave]);
}
