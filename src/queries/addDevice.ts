import { readGroups, readModels, type DeviceGroup, type DeviceOption, type OptionKind } from '@/models/addDevice/deviceOptions';
import { requireSuccess, ServiceRefusal } from '@/services/answers';
import type { ApiEnvelope } from '@/services/request';
import { deviceNetConfigRequest } from '@/services/api/provisioning';
import { useLiveQuery } from './useLiveQuery';

/** Devices of the home; the other domain holds collectors. */
const DOMAIN = 2;

/** Every home has makers and types to choose from: no list of them is a failure, not an empty list. */
function requireGroups(kind: DeviceGroup['kind'], answer: ApiEnvelope): DeviceGroup[] {
  const data = requireSuccess(answer);
  if (!Array.isArray(data)) throw new ServiceRefusal();
  return readGroups(kind, data);
}

/** Makers, types or models of devices that can be added: those that fit what was chosen before, or a search for a model's name. */
export function useDeviceOptions(kind: OptionKind, chosen: readonly DeviceGroup[], search: string) {
  const codeOf = (wanted: DeviceGroup['kind']) => chosen.find((group) => group.kind === wanted)?.code;
  const [deviceType, deviceFactory] = [codeOf('type'), codeOf('factory')];
  return useLiveQuery<DeviceOption[]>({
    key: ['deviceOptions', kind, deviceType ?? null, deviceFactory ?? null, search],
    read: async () => {
      if (kind === 'factory') return requireGroups(kind, await deviceNetConfigRequest.getDeviceFactory({ deviceType, domain: DOMAIN }));
      if (kind === 'type') return requireGroups(kind, await deviceNetConfigRequest.getDeviceType({ deviceFactory, domain: DOMAIN }));
      const body = { deviceType: deviceType ?? null, deviceFactory: deviceFactory ?? null, deviceModelName: search, domain: DOMAIN } as const;
      return readModels(requireSuccess(await deviceNetConfigRequest.getDeviceModel(body)), chosen);
    },
  });
}
