import { AccessibilityInfo } from 'react-native';

/** Tells whether a screen reader is on, now and at each change. */
export function subscribeScreenReader(listener: (isOn: boolean) => void): () => void {
  let isStopped = false;
  AccessibilityInfo.isScreenReaderEnabled().then(
    (isOn) => !isStopped && listener(isOn),
    () => {},
  );
  const subscription = AccessibilityInfo.addEventListener('screenReaderChanged', listener);
  return () => {
    isStopped = true;
    subscription.remove();
  };
}
