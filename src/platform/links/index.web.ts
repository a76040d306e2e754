export async function openLink(address: string): Promise<void> {
  window.open(address, '_blank', 'noopener');
}

export async function openSystemSettings(): Promise<void> {
  throw new Error('A browser has no system settings to open');
}

export const openBluetoothSettings = openSystemSettings;
