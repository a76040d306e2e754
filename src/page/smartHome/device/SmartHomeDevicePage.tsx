import { Redirect } from 'expo-router';
import { useTextParams } from '@/hooks/useTextParams';
import { resolveSmartHomeDeviceTypeId } from '@/models/smartHome/deviceRegistry';
import { GenericSmartHomeDevicePage } from './GenericSmartHomeDevicePage';

/** What the address of a smart-home device shows: a lock's own page, or the one that all other devices share. */
export function SmartHomeDevicePage() {
  const { devId = '', devTypeId } = useTextParams<'devId' | 'devTypeId'>();
  if (resolveSmartHomeDeviceTypeId(devTypeId) !== 'smartLock') return <GenericSmartHomeDevicePage />;
  return <Redirect href={{ pathname: '/page/smartHome/smart-lock', params: { deviceId: devId.trim() } }} />;
}
