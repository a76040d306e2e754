import type { Ref } from 'react';
import type { NetConfigHandle } from '@/components/provisioning/WifiConfig';
import type { FormModel, SetFormModel } from '@/models/addDevice/formModel';

/** What the wizard gives every network screen. */
export type NetworkProps<Handle extends NetConfigHandle = NetConfigHandle> = {
  ref?: Ref<Handle>;
  formModel: FormModel;
  setFormModel: SetFormModel;
  /** Covers the wizard while a device works: with these words, or not at all. */
  setLoadingText: (text: string | null) => void;
  /** The user says that the device is in the network already. */
  onDeviceAlreadyNetworked: () => void;
  /** False when the device may not be added; the user knows why. */
  onShellyDeviceIdentified: (serial: string) => Promise<boolean>;
  /** The link to a Shelly ended by itself. */
  onUnexpectedDisconnect: () => void;
};

export type AccessPointDevice = {
  /** Null while the list is on its way; none at all leaves the name to be typed. */
  networks: { name: string; strength: number }[] | null;
  /** Whether the device's Wi-Fi has yet to be joined, for devices that keep a connection. */
  connection?: 'waiting' | 'connected' | 'impossible';
  /** What was said over the connection, for whoever helps the user. */
  lines?: string[];
  /** Resolves when the device took the settings; else the user has been told why not. */
  configNet: (wifi: { ssid: string; password: string }) => Promise<boolean>;
};
