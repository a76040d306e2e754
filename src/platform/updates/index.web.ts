/** A browser loads the newest build by itself. */
export const appUpdates = {
  async isAvailable(): Promise<boolean> {
    return false;
  },
  async download(): Promise<void> {},
  async restart(): Promise<void> {
    location.reload();
  },
};
