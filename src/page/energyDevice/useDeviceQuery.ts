import { useTextParams } from '@/hooks/useTextParams';
import type { DeviceDetailQuery } from '@/models/energyDevices/actionTree';

/** The device of this page, as its opener has described it. */
export const useDeviceQuery = (): DeviceDetailQuery => useTextParams<keyof DeviceDetailQuery>();
