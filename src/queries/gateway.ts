import { isRecord, readRecords, type Loose } from '@/lib/read';
import { requireRecord, requireSuccess } from '@/services/answers';
import { deviceNetConfigRequest } from '@/services/api/provisioning';
import { useLiveQuery } from './useLiveQuery';

const DISCOVERY_MS = 5000;

/** All that is known of one gateway begins so. */
export const gatewayKey = (deviceId: string) => ['gateway', deviceId];

export const useGatewayDetail = (deviceId: string) =>
  useLiveQuery<Loose>({
    key: [...gatewayKey(deviceId), 'detail'],
    read: async () => requireRecord(await deviceNetConfigRequest.getDeviceDetail({ deviceId })),
    everyVisit: true,
    enabled: deviceId !== '',
  });

/** One page of a list that may come bare, or under either of two names. */
export function normalizeMeasurePointList(data: unknown): Loose[] {
  if (!isRecord(data)) return readRecords(data);
  return readRecords(Array.isArray(data.list) ? data.list : data.records);
}

export type PointType = '' | '1' | '2' | '3' | '4';

/** The gateway's points of one type whose names hold a word. */
export const useMeasurePoints = (deviceId: string, type: PointType, pointName: string) =>
  useLiveQuery({
    key: [...gatewayKey(deviceId), 'points', type, pointName],
    read: async () => {
      const answer = await deviceNetConfigRequest.getDeviceList({ deviceId, type, pointName, pageNum: 1, pageSize: 100 });
      return normalizeMeasurePointList(requireSuccess(answer));
    },
    everyVisit: true,
    enabled: deviceId !== '',
  });

type Gateway = { containerId: string; deviceId: string };

/** The devices that joined the site through the gateway. */
export const useSubDevices = ({ containerId, deviceId }: Gateway) =>
  useLiveQuery({
    key: [...gatewayKey(deviceId), 'subDevices', containerId],
    read: async () => readRecords(requireSuccess(await deviceNetConfigRequest.getRoruDeviceList({ containerId, roruId: deviceId }))),
    everyVisit: true,
    enabled: containerId !== '' && deviceId !== '',
  });

/** The devices that the gateway hears while it lets new ones join. It goes on listening when the app is out of view. */
export const useDiscoveredDevices = ({ containerId, deviceId }: Gateway, isPairing: boolean) =>
  useLiveQuery({
    key: [...gatewayKey(deviceId), 'discovered', containerId],
    read: async () => {
      const answer = await deviceNetConfigRequest.getRoruDeviceList({ containerId, roruId: deviceId, accessMode: 2, initStatus: 0 });
      return readRecords(requireSuccess(answer));
    },
    everyMs: DISCOVERY_MS,
    inBackground: true,
    remembers: false,
    enabled: isPairing,
  });
