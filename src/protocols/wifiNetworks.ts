/** A Wi-Fi network as a device sees it; signal (dBm) and security are its own words, empty when it gave none. */
export type DeviceWifiNetwork = { ssid: string; signal: string; security: string };

/** The Wi-Fi list that a device being set up gave. */
export type BleWifiResult = {
  ok: boolean;
  ssids: DeviceWifiNetwork[];
  /** Why there is no list, or that it isn't whole; for the log. */
  reason?: string;
};

export const withoutWifiList = (reason: string): BleWifiResult => ({ ok: false, ssids: [], reason });

/** The home network that a device shall join. The password goes to the device exactly as typed, and nowhere else. */
export type WifiCredentials = { ssid: string; password: string };
