import { useMemo } from 'react';
import { isRecord, readRecords, type Loose } from '@/lib/read';
import { requireRecord, requireSuccess, ServiceRefusal } from '@/services/answers';
import { deviceNetConfigRequest } from '@/services/api/provisioning';
import { refreshSmartHomeDeviceList } from '@/stores/events';
import { outdateAnswer, putAnswers } from './changes';
import { command } from './command';
import { deviceListsKey, editDeviceIn } from './deviceLists';
import { scenesKey } from './scenes';
import { useLiveQuery, type Answer } from './useLiveQuery';

const DISCOVERY_MS = 5000;

/** All that is known of gateways begins so. */
export const gatewaysKey = ['gateway'];
const gatewayKey = (gatewayId: string) => [...gatewaysKey, gatewayId];

/** What a gateway is. Whether it can be reached nobody knows once it can't be read any more. */
export function useGatewayDetail(gatewayId: string) {
  const detail = useLiveQuery<Loose>({
    key: [...gatewayKey(gatewayId), 'detail'],
    async read() {
      const gateway = requireRecord(await deviceNetConfigRequest.getDeviceDetail({ deviceId: gatewayId }));
      if (Object.keys(gateway).length === 0) throw new ServiceRefusal();
      return gateway;
    },
    holds: 'record',
    everyVisit: true,
    enabled: gatewayId !== '',
  });
  const { data, error } = detail;
  return { ...detail, data: data && error ? { ...data, communicationStatus: null, communicationStatusName: null } : data };
}

/** One page of a list that may come bare, or under either of two names. */
function normalizeMeasurePointList(data: unknown): Loose[] {
  if (!isRecord(data)) return readRecords(data);
  return readRecords(Array.isArray(data.list) ? data.list : data.records);
}

export type PointType = '' | '1' | '2' | '3' | '4';

/** The gateway's points of one type whose names hold a word. Their values are unknown once they can't be read any more. */
export function useMeasurePoints(gatewayId: string, type: PointType, pointName: string) {
  const points = useLiveQuery({
    key: [...gatewayKey(gatewayId), 'points', type, pointName],
    read: async () => {
      const answer = await deviceNetConfigRequest.getDeviceList({ deviceId: gatewayId, type, pointName, pageNum: 1, pageSize: 100 });
      return normalizeMeasurePointList(requireSuccess(answer));
    },
    holds: 'record',
    everyVisit: true,
    enabled: gatewayId !== '',
  });
  const { data, error } = points;
  const hasFailed = Boolean(error);
  const shown = useMemo(() => (hasFailed ? data?.map((point) => ({ ...point, value: null })) : data), [data, hasFailed]);
  return { ...points, data: shown };
}

const listsKey = (siteId: string) => [...gatewaysKey, 'devices', siteId];

/** Changes a device in the lists of its gateway; null takes it out. */
export const editSubDevice = (siteId: string, deviceId: string, change: (device: Loose) => Loose | null) =>
  putAnswers<Loose[]>(listsKey(siteId), (devices) => editDeviceIn(devices, deviceId, change));

const subDevicesOf = (siteId: string, gatewayId: string): Answer<Loose[]> => ({
  key: [...listsKey(siteId), gatewayId, 'added'],
  read: async () => readRecords(requireSuccess(await deviceNetConfigRequest.getRoruDeviceList({ containerId: siteId, roruId: gatewayId }))),
  holds: 'record',
  everyVisit: true,
  enabled: siteId !== '' && gatewayId !== '',
});

/** The devices that joined the site through the gateway. */
export const useSubDevices = (siteId: string, gatewayId: string) => useLiveQuery(subDevicesOf(siteId, gatewayId));

/** The devices that the gateway hears while it lets new ones join. It goes on listening when the app is out of view. */
export const useDiscoveredDevices = (siteId: string, gatewayId: string, isPairing: boolean) =>
  useLiveQuery({
    key: [...listsKey(siteId), gatewayId, 'discovered'],
    read: async () => {
      const answer = await deviceNetConfigRequest.getRoruDeviceList({ containerId: siteId, roruId: gatewayId, accessMode: 2, initStatus: 0 });
      return readRecords(requireSuccess(answer));
    },
    holds: 'record',
    everyMs: DISCOVERY_MS,
    inBackground: true,
    remembers: false,
    enabled: isPairing,
  });

/** Lets new devices join through a gateway, or no more. */
export const switchPairing = command({
  send: async (siteId: string, gatewayId: string, isOn: boolean) =>
    void requireSuccess(await deviceNetConfigRequest.zigbeeSwitch({ containerId: siteId, roruId: gatewayId, switchStatus: isOn ? 1 : 0 })),
});

/** Takes devices into the site that a gateway has heard. */
export const addSubDevices = command({
  send: async (siteId: string, _gatewayId: string, deviceIds: string[]) =>
    void requireSuccess(await deviceNetConfigRequest.zigbeeAddDevice({ containerId: siteId, deviceIds })),
  shows(_done, siteId, gatewayId) {
    outdateAnswer(subDevicesOf(siteId, gatewayId));
    refreshSmartHomeDeviceList({ homeId: siteId });
  },
  changes: (siteId) => [gatewaysKey, deviceListsKey(siteId), scenesKey(siteId)],
});
