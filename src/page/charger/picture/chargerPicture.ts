import { resolveDeviceImageSource, type DevicePicture } from '@/models/energyDevices/deviceOverview';

/** The drawing of a maker's charger, with its plug in the car or not. */
export function resolveChargingPileImage(factoryType: unknown, isCharging = false): DevicePicture {
  const picture = resolveDeviceImageSource('chargingPile', factoryType);
  return isCharging ? (`${picture}-charging` as DevicePicture) : picture;
}
