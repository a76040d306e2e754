import type { DevicePicture } from '@/models/energyDevices/deviceOverview';
import { toText } from '@/lib/text';

const pictures: Record<string, DevicePicture> = { device_factory_0012: 'device_factory_0012', device_factory_0013: 'device_factory_0013' };

/** The drawing of a maker's charger. */
export const resolveChargingPileImage = (factoryType: unknown): DevicePicture => pictures[toText(factoryType)] ?? 'device_factory_0012';
