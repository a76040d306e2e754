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
