import { readGroups, readModels, type DeviceGroup, type DeviceOption, type OptionKind } from '@/models/addDevice/deviceOptions';
import type { Loose } from '@/lib/read';
import { configureBreaker, configureSocket } from '@/protocols/accessPoint/httpDevices';
import type { WifiCredentials } from '@/protocols/wifiNetworks';
import { requireSuccess, ServiceRefusal } from '@/services/answers';
import type { ApiEnvelope } from '@/services/request';
import { deviceNetConfigRequest } from '@/services/api/provisioning';
import { addCheckedDevice, createDeviceAdding } from '@/services/deviceSerials';
import { getApiBaseUrl } from '@/services/serverArea';
import { command } from './command';
import { deviceChanges } from './deviceChanges';
import { useLiveQuery } from './useLiveQuery';

/** Where a charger is to report; its protocol judges the answer. */
export { getOcppBaseUrl } from '@/services/api/charger';
export { checkDeviceExists } from '@/services/deviceSerials';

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
    holds: 'record',
  });
}

type NewDevice = {
  serial: string;
  /** What else the service is told of it. */
  details: Loose;
  isCamera?: boolean;
  /** Its number was free before its set-up began. */
  wasFree?: boolean;
  timeoutMs?: number;
};

/** The command that brings a new device into a site, for one visit of the wizard: a later try may find what an earlier one has added. */
export function createDeviceAddition() {
  const add = createDeviceAdding();
  return command({
    send(siteId: string, { serial, details, isCamera = false, wasFree = false, timeoutMs }: NewDevice): Promise<unknown> {
      const call = () =>
        isCamera
          ? deviceNetConfigRequest.addCameraDevice({ ...details, deviceSerial: serial })
          : deviceNetConfigRequest.addDevice({ ...details, deviceSN: serial }, { timeoutMs });
      return wasFree ? addCheckedDevice(serial, siteId, call) : add(serial, siteId, call);
    },
    changes: deviceChanges,
  });
}

/** Sends somebody a link by which the site's cameras can be authorised. */
export const sendCameraEmail = command({
  send: async (siteId: string, email: string) => void requireSuccess(await deviceNetConfigRequest.sendEmail({ containerId: siteId, email })),
});

/** Opens a Shelly's account at the message broker. It holds secrets, so it stays nowhere. */
export async function registerShellyGateway(gatewayCode: string): Promise<unknown> {
  const answer = await deviceNetConfigRequest.registerShellyGateway({ gatewayCode });
  return requireSuccess(answer) ?? answer;
}

/** Tells a breaker or a socket the home's Wi-Fi, over the device's own. */
export const configureOverHotspot = (kind: 'breakerWifi' | 'socketWifi', wifi: WifiCredentials, siteTimezone: string | null, ended?: AbortSignal) =>
  kind === 'breakerWifi'
    ? configureBreaker(deviceNetConfigRequest.configDuanluqiNet, wifi, ended)
    : configureSocket(deviceNetConfigRequest.configChazuoNet, wifi, { siteTimezone, serviceAddress: getApiBaseUrl() }, ended);
