import { BackHandler } from 'react-native';

/** Takes the phone's back key for itself until the returned function is called; the newest listener wins. */
export function onBackKey(listener: () => void): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
    listener();
    return true;
  });
  return () => subscription.remove();
}
