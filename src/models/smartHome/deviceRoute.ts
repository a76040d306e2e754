/*
 * Builds the address of the page that shows a device. The registry turns the record's type code
 * into a route kind, which picks both the page and its parameters, and one helper writes them out.
 * A device without a special kind goes to the general page.
 */
import type { Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { getSmartHomeDeviceType } from './deviceRegistry';

/**
 * Only the number 0 or a real false counts; a text "0" or a missing field leaves the device
 * online.
 */
export const isSmartHomeDeviceOffline = ({ communicationStatus, online }: Loose) => communicationStatus === 0 || online === false;

type Page = 'device' | 'smart-lock' | 'zigbee' | 'camera';

const toRoute = (page: Page, params: Record<string, unknown>): `/page/smartHome/${Page}?${string}` =>
  `/page/smartHome/${page}?${Object.entries(params)
    .map(([name, value]) => `${name}=${encodeURIComponent(String(value ?? ''))}`)
    .join('&')}`;

/** The address of a device's own page. */
export function getSmartHomeDeviceDetailPath(device: Loose) {
  const typeCode = device.deviceTypeId ?? device.devTypeId;
  const deviceId = toText(device.deviceId);
  const { homeId, deviceName, roomId, roomName } = device;
  switch (getSmartHomeDeviceType(typeCode)?.routeKind) {
    case 'smartLock':
      return toRoute('smart-lock', { deviceId, homeId, deviceName, roomId, roomName, online: isSmartHomeDeviceOffline(device) ? 0 : 1 });
    case 'zigbee':
      return toRoute('zigbee', { deviceId });
    case 'camera': {
      // A blank id becomes an empty text, and spreading that below adds no key, so the address has
      // no `fileId` at all.
      const fileId = toText(device.fileId);
      return toRoute('camera', {
        deviceId,
        deviceSerial: toText(device.iotGatewaySn),
        deviceModel: toText(device.deviceModel ?? device.deviceModelName),
        deviceName,
        ...(fileId && { fileId }),
      });
    }
    default:
      return toRoute('device', { devId: deviceId, devTypeId: typeCode });
  }
}
