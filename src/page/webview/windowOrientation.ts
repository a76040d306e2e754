import { Dimensions } from 'react-native';
import { wait } from '@/lib/wait';

export type WindowOrientation = 'landscape' | 'portrait';

const PAUSE_MS = 50;
const PAUSES = 80;

export function getWindowOrientation(): WindowOrientation {
  const { width, height } = Dimensions.get('window');
  return width > height ? 'landscape' : 'portrait';
}

function hasTurned(wanted: WindowOrientation): boolean {
  const { width, height } = Dimensions.get('window');
  return width > 0 && height > 0 && width !== height && getWindowOrientation() === wanted;
}

/** The phone agrees to turn before the window has its new size. */
export async function waitForWindowOrientation(wanted: WindowOrientation): Promise<void> {
  for (let pauses = 0; !hasTurned(wanted); pauses++) {
    if (pauses === PAUSES) throw new Error(`ECOLOGY_FULLSCREEN_${wanted.toUpperCase()}_TIMEOUT`);
    await wait(PAUSE_MS);
  }
}
