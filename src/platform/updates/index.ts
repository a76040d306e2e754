/*
 * Wraps the update library's steps: check, download, then reload into the result.
 */
import * as Updates from 'expo-updates';

/** The over-the-air updates of the installed package. */
export const appUpdates = {
  async isAvailable(): Promise<boolean> {
    // With updates disabled the check would reject, so it is skipped.
    return Updates.isEnabled && (await Updates.checkForUpdateAsync()).isAvailable;
  },
  async download(): Promise<void> {
    await Updates.fetchUpdateAsync();
  },
  async restart(): Promise<void> {
    await Updates.reloadAsync();
  },
};
