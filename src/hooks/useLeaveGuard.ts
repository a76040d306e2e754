import { useNavigation } from 'expo-router';
import { usePreventRemove } from 'expo-router/react-navigation';
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { Keyboard } from 'react-native';
import { holdBrowserBack } from '@/platform/backKey';
import { showConfirm } from '@/stores/events';
import { leaveScreen } from './navigation';

/** Asks before a page is left whose changes are not saved, whichever way leads out. */
export function useLeaveGuard(isChanged: boolean) {
  const { t } = useTranslation();
  const navigation = useNavigation();

  usePreventRemove(isChanged, ({ data }) => {
    Keyboard.dismiss();
    const say = (key: string) => t(`device-v2.settings.${key}`);
    // A save that was under way may have closed the page meanwhile.
    const leave = () => navigation.isFocused() && navigation.dispatch(data.action);
    showConfirm(say('unsavedExitTitle'), say('unsavedExitQuestion'), leave, undefined, say('yes'), say('no'), { dismissible: true });
  });

  useEffect(() => {
    if (!isChanged) return undefined;
    return holdBrowserBack(() => {
      // Another page lies above this one.
      if (!navigation.isFocused()) return false;
      leaveScreen();
      return true;
    });
  }, [isChanged, navigation]);
}
