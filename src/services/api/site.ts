import type { PagedData } from '../request';
import { get, inPath, post, quon, type Id } from './calls';

/** A site of the list, as loosely as the service names its fields. */
export type ContainerRecord = {
  containerId?: Id | null;
  homeId?: Id | null;
  containerName?: string | null;
  homeName?: string | null;
  familyName?: string | null;
  name?: string | null;
  status?: Id | null;
  [field: string]: unknown;
};

export type SiteStatistic = { status?: Id; statusName?: string; count?: number };

export type SiteFormRequest = {
  /** Empty when the site is new. */
  containerId: string;
  email: string;
  plantName: string;
  country: string;
  provinceOrState: string;
  provinceOrStateId: string;
  city: string;
  cityId: string;
  streetAddress: string;
  streetAddressTwo: string;
  postalCode: string;
  capacity: number;
  pvCapacity: number;
  timezone: string;
};

type CollectorRecord = {
  deviceModel?: string;
  deviceModelName?: string;
  frontSystemType?: string;
  deviceFactory?: string;
  factory?: string;
  deviceSN?: string;
  deviceSn?: string;
  deviceSerial?: string;
  deviceName?: string;
};

export type AddDeviceRequest = {
  containerId: Id;
  deviceModel: string;
  deviceModelName: string;
  frontSystemType: string;
  factory: string;
  deviceSN: string;
  deviceName?: string;
};

export function searchAppContainerList({ pageNum, pageSize, status }: { pageNum?: number; pageSize?: number; status?: string }, signal?: AbortSignal) {
  return post<PagedData<ContainerRecord> | ContainerRecord[]>(quon('/v1/container/page'), { pageNum, pageSize, status: status || undefined }, { signal });
}

export const getContainerStatistics = (signal?: AbortSignal) => post<SiteStatistic[]>(quon('/v1/container/getStatistics'), undefined, { signal });

export const getContainerTimeZone = (homeId: Id) =>
  get<string | { timezone?: string; timeZone?: string }>(quon('/v1/container/getTimeZone'), { query: { homeId } });

export const listTimeZoneByCountry = (countryCode: Id) => get<string[]>(quon('/v1/geo/listTimeZoneByCountry'), { query: { countryCode } });

export const addContainer = (body: SiteFormRequest) => post(quon('/quonPlatform/overview/addContainer'), body);

export const editContainer = (body: SiteFormRequest) => post(quon('/quonPlatform/overview/editContainer'), body);

export const deleteContainer = (containerId: Id) => post(quon(`/quonPlatform/overview/deleteContainer?containerId=${inPath(containerId)}`));

/** The collector that an installer has begun to add to the site. */
export const getDeviceAddCache = (containerId: Id) =>
  get<CollectorRecord>(quon('/quonPlatform/deviceInsert/getDeviceAddCache'), { query: { containerId, deviceType: 'communicationRod' } });

export const addDevice = (body: AddDeviceRequest) => post(quon('/quonPlatform/deviceInsert/addDevice'), body);

export const unbindEnergyDevice = (containerId: Id) => post(quon(`/quonPlatform/device/unbindEnergyDevice?containerId=${inPath(containerId)}`));
