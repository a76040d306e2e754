import { openSystemSettings } from '../links';
import type { PermissionConfigureResult, PermissionSource } from './types';

/** Asks for the permission while the system still asks; else leads to the app's page in the system settings. */
export async function requestPermissionOrOpenSettings({ getPermission, requestPermission }: PermissionSource): Promise<PermissionConfigureResult> {
  const { granted, canAskAgain } = await getPermission();
  if (granted || !canAskAgain) {
    await openSystemSettings();
    return 'settings';
  }
  const answer = await requestPermission();
  return answer.granted || answer.canAskAgain ? 'requested' : 'settings-required';
}
