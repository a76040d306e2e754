import { readRecords } from '@/lib/read';
import { toText } from '@/lib/text';
import { isDeliberate, requireSuccess, ServiceRefusal } from '@/services/answers';
import { cameraBind, listDeviceTypeDropDown, updateYsCameraName, updateYsCameraPassword, type CameraListItem } from '@/services/api/camera';
import { createDeviceAdding } from '@/services/deviceSerials';
import type { Encryption } from '@/services/encryption';
import { requireServiceKey } from '@/services/serviceKey';
import { refreshSmartHomeDeviceList } from '@/stores/events';
import { saveCameraCoverFile } from './cameraCovers';
import { createCameraEncryption, fetchLiveCameraList } from './cameras';
import { putAnswer } from './changes';
import { command } from './command';
import { deviceChanges } from './deviceChanges';
import { editListedDevice } from './deviceLists';
import { topicOf } from './security';
import { useLiveQuery, type Answer } from './useLiveQuery';

/** A camera as a list shows it. The codes that open it never enter the cache. */
export type ListedCamera = Omit<CameraListItem, 'validateCode'>;

const camerasOf = (siteId: string): Answer<ListedCamera[]> => ({
  ...topicOf(siteId, 'cameras'),
  holds: 'record',
  async read(signal) {
    const cameras = await fetchLiveCameraList(siteId, await createCameraEncryption(), signal);
    return cameras.map(({ validateCode: _code, ...camera }) => camera);
  },
});

/** The cameras of a site; without a site none are asked for. */
export function useSiteCameras(siteId: string) {
  const query = useLiveQuery(camerasOf(siteId));
  /** The service refuses to name the cameras, as it does to who was removed from the home: then nobody watches them here. */
  return { ...query, isShutOut: isDeliberate(query.error) };
}

const changeCamera = (siteId: string, deviceId: string, change: Partial<ListedCamera>) =>
  putAnswer(camerasOf(siteId), (cameras) => cameras.map((camera) => (toText(camera.deviceId) === deviceId ? { ...camera, ...change } : camera)));

/** What the service wants to know of a camera that is changed. */
type CameraAccess = { siteId: string; deviceId: string; deviceSerial: string; accessToken: string };

const toBody = ({ siteId, deviceSerial, accessToken }: CameraAccess) => ({ accessToken, deviceSerial, containerId: siteId });

export const renameCamera = command({
  async send(camera: CameraAccess, deviceName: string) {
    if (!requireSuccess(await updateYsCameraName({ ...toBody(camera), deviceName }))) throw new ServiceRefusal();
  },
  shows(_result, { siteId, deviceId }, deviceName) {
    changeCamera(siteId, deviceId, { deviceName });
    editListedDevice(siteId, deviceId, (device) => ({ ...device, deviceName, name: deviceName }));
  },
  changes: ({ siteId }) => deviceChanges(siteId),
});

/** Gives the service the code under which a camera encrypts its video. It leaves the phone encrypted; false when the service hasn't taken it. */
export const storeCameraCode = command({
  async send(camera: CameraAccess, code: string, encryption: Encryption) {
    const publicKey = await requireServiceKey(encryption);
    const newPassword = `04${encryption.sm2(code)}`;
    return Boolean(requireSuccess(await updateYsCameraPassword({ ...toBody(camera), newPassword, publicKey })));
  },
});

/** Stores a new still of a camera; the id of its file, or nothing when that failed. */
export async function storeCameraCover(siteId: string, cover: Parameters<typeof saveCameraCoverFile>[0]): Promise<string | undefined> {
  const fileId = await saveCameraCoverFile(cover);
  if (fileId) changeCamera(siteId, cover.deviceId, { fileId });
  return fileId;
}

/** The kinds of device that can be bound by their serial number. */
export const useBindableTypes = () =>
  useLiveQuery({
    key: ['bindableTypes'],
    read: async () =>
      readRecords(requireSuccess(await listDeviceTypeDropDown())).map(({ deviceType, deviceTypeName }) => ({
        deviceType: toText(deviceType),
        deviceTypeName: toText(deviceTypeName),
      })),
    holds: 'record',
    everyVisit: true,
  });

/** Binds cameras to a site by their serial numbers; a page makes its own, as a later try may find what an earlier one has added. */
export function createCameraBinding() {
  const addDevice = createDeviceAdding();
  return command({
    async send(siteId: string, serial: string, password: string) {
      const { encryptSm4WithStaticKey } = await import('@/services/encryption');
      const secret = password && { password: encryptSm4WithStaticKey(password) };
      await addDevice(serial, siteId, () => cameraBind({ containerId: siteId, deviceSerial: serial, ...secret, deviceInfo: serial }));
    },
    // Its lists need a moment to hold the new one.
    shows: (_result, siteId) => refreshSmartHomeDeviceList({ homeId: siteId }),
    changes: deviceChanges,
  });
}
