/*
 * Checks which picture an action's device type leads to: a known type despite case and spaces, an
 * unmatched one, none.
 */
import { expect, it } from 'vitest';
import { resolveSceneActionImageSource } from './sceneActionImage';

it.each([
  [' LightSwitch ', 'smart-light-switch'],
  ['shelly', 'default'],
  ['thermostat', 'default-model'],
  ['', 'default-model'],
  [undefined, 'default-model'],
])('an action of the type %j shows %s', (deviceType, picture) => expect(resolveSceneActionImageSource({ deviceType })).toBe(picture));
