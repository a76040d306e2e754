import { resolveDeviceImageSource, type DevicePictureName } from '@/models/energyDevices/deviceOverview';

/** The drawing of a maker's charger, with its plug in the car or not. */
export function resolveChargingPileImage(factoryType: unknown, isCharging = false): DevicePictureName {
  const picture = resolveDeviceImageSource('chargingPile', factoryType);
  return isCharging ? (`${picture}-charging` as DevicePictureName) : picture;
}
