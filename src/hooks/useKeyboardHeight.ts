import { useEffect, useState } from 'react';
import { Dimensions, Keyboard } from 'react-native';

/** How much of the screen's lower end the keyboard covers; 0 in browsers, which make room by themselves. */
export function useKeyboardHeight(): number {
  const [height, setHeight] = useState(0);
  useEffect(() => {
    const subscriptions = [
      Keyboard.addListener('keyboardDidShow', ({ endCoordinates }) => setHeight(Math.max(0, Dimensions.get('window').height - endCoordinates.screenY))),
      Keyboard.addListener('keyboardDidHide', () => setHeight(0)),
    ];
    return () => subscriptions.forEach((subscription) => subscription.remove());
  }, []);
  return height;
}
