import { BackHandler } from 'react-native';

/** Hears the phone's back key until the returned function is called; the newest listener comes first. False passes the key on. */
export function onBackKey(listener: () => boolean | void): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', () => listener() !== false);
  return () => subscription.remove();
}

/** The phone's back key asks the screens before anything is gone. */
export function holdBrowserBack(_listener: () => boolean | void, _address?: string): () => void {
  return () => {};
}
