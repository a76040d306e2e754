/*
 * Wraps the orientation lock and the status bar, so that the turning code speaks of sideways,
 * upright and shown.
 */
import * as ScreenOrientation from 'expo-screen-orientation';
import { StatusBar } from 'react-native';

const { LANDSCAPE, PORTRAIT_UP } = ScreenOrientation.OrientationLock;

/** Rejects when the phone refuses to turn. */
export const lockSideways = () => ScreenOrientation.lockAsync(LANDSCAPE);

export const lockUpright = () => ScreenOrientation.lockAsync(PORTRAIT_UP);

export const isLockedSideways = async () => (await ScreenOrientation.getOrientationLockAsync()) === LANDSCAPE;

/**
 * Inverts the flag: React Native asks whether the bar is hidden.
 */
export const showStatusBar = (isShown: boolean) => StatusBar.setHidden(!isShown);
