/*
 * Sends the camera requests, from fetching the token and key to listing, binding and renaming
 * cameras. The functions hold no state between calls: the two updates need an access token that
 * the caller supplies, along with the serial number of the camera. Each returns the promise of the
 * shared helper, so failures reach the caller through it.
 */
import type { RequestOptions } from '../request';
import { get, post, quon, type Id } from './calls';

export type CameraListItem = {
  deviceId?: Id;
  deviceSerial?: string;
  deviceName?: string;
  deviceModel?: string;
  channelNo?: Id;
  /** 1 online, 0 offline. */
  status?: Id;
  /** The verify code, encrypted to the app's key. */
  validateCode?: string | null;
  fileId?: Id | null;
};

type DeviceTypeOption = { deviceType?: Id; deviceTypeName?: string };

/**
 * A POST without a body; the undefined only keeps the signal in the options, which come third.
 */
export const getYsToken = (signal?: AbortSignal) => post<string>(quon('/v1/device/getYsToken'), undefined, { signal });

export const getYsAppKey = (signal?: AbortSignal) => get<string>(quon('/v1/device/getAppKey'), { signal });

export const cameraBind = (body: { containerId: Id; deviceSerial: string; password?: string; deviceInfo: string }) => post(quon('/v1/device/cameraBind'), body);

export const updateYsCameraName = (body: { accessToken: string; deviceSerial: string; deviceName: string; containerId: Id }) =>
  post(quon('/v1/device/updateYsCameraName'), body);

export const updateYsCameraPassword = (body: { accessToken: string; deviceSerial: string; containerId: Id; newPassword: string; publicKey: string }) =>
  post(quon('/v1/device/updateYsCameraPassword'), body);

/** `publicKey` is the app's own key here: the verify codes come encrypted to it. */
export const getCameraList = (body: { containerId: Id; publicKey: string }, signal?: AbortSignal) =>
  post<CameraListItem[]>(quon('/v1/device/getCameraList'), body, { signal });

/**
 * Both extras are handed to the request layer untouched. A caller who wants only isCurrent has to
 * pass undefined for the signal, because the order of the arguments is fixed.
 */
export const bindCameraFile = (body: { deviceId: Id; fileId: Id }, signal?: AbortSignal, isCurrent?: RequestOptions['isCurrent']) =>
  post<boolean>(quon('/v1/device/bindCameraFile'), body, { signal, isCurrent });

export const getCameraDetail = (body: { containerId: Id; deviceId: Id }) => post<{ validateCode?: string }>(quon('/v1/device/getCameraDetail'), body);

export const listDeviceTypeDropDown = () => post<DeviceTypeOption[]>(quon('/v1/msg/listDeviceTypeDropDown'));

export const listBrief = (body: object) => post(quon('/v1/device/listBrief'), body);
