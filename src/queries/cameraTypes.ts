import { readRecords } from '@/lib/read';
import { toText } from '@/lib/text';
import { requireSuccess } from '@/services/answers';
import { listDeviceTypeDropDown } from '@/services/api/camera';
import { useLiveQuery } from './useLiveQuery';

/** The kinds of device that can be bound by their serial number. */
export const useBindableTypes = () =>
  useLiveQuery({
    key: ['bindableTypes'],
    read: async () =>
      readRecords(requireSuccess(await listDeviceTypeDropDown())).map(({ deviceType, deviceTypeName }) => ({
        deviceType: toText(deviceType),
        deviceTypeName: toText(deviceTypeName),
      })),
    everyVisit: true,
  });
