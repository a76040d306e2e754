import type { Advertisement } from '@/platform/bluetooth/types';
import { toText } from '@/lib/text';

const SERVICE_PREFIX = 'a002';
const NAME_PREFIX = 'zoz1.1-';

/** Some phones report the 16 bytes of a UUID in reverse order. */
function isChargerUuid(uuid: string): boolean {
  const digits = uuid.toLowerCase().replace(/[^0-9a-f]/g, '');
  const reversed = digits.length === 32 ? digits.match(/../g)!.reverse().join('') : '';
  return digits.startsWith(SERVICE_PREFIX) || reversed.startsWith(SERVICE_PREFIX);
}

/** Whether a device nearby is an EV charger, by what it advertises or by its name. */
export function isChargerAdvertisement(found: Advertisement): boolean {
  const uuids = [found.serviceUuids, found.solicitedServiceUuids, found.overflowServiceUuids, found.serviceDataUuids].flat();
  return (
    uuids.some(isChargerUuid) ||
    toText(found.localName || found.name)
      .toLowerCase()
      .startsWith(NAME_PREFIX)
  );
}
