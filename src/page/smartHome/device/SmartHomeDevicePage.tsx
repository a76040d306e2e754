import { Redirect } from 'expo-router';
import { useTextParams } from '@/hooks/useTextParams';
import { resolveSmartHomeDeviceTypeId } from '@/models/smartHome/deviceRegistry';
import { GenericSmartHomeDevicePage } from './GenericSmartHomeDevicePage';

/** A smart-home device; a lock has a page of its own. */
export function SmartHomeDevicePage() {
  const { devId = '', devTypeId } = useTextParams<'devId' | 'devTypeId'>();
  if (resolveSmartHomeDeviceTypeId(devTypeId) !== 'smartLock') return <GenericSmartHomeDevicePage />;
  return <Redirect href={{ pathname: '/page/smartHome/smart-lock', params: { deviceId: devId.trim() } }} />;
}
