/*
 * Answers the service's camera calls: listing, binding, renaming, passwords and access to the
 * maker's cloud. Handlers find the device through the site of the call and change it in place. The
 * service keeps its codes by device id, while the cloud keeps the ones that open a camera by
 * serial. Binding with a password writes both; a password update writes only the service's, once
 * it equals the cloud's.
 */
import { Refusal, type Call, type Routes } from './call';
import { FIRST_CODE, type CameraBehaviour, type CameraCloud } from './cameraCloud';
import { getDevice, getDevices } from './devices';
import type { Keys } from './keys';
import { readPicture } from './pictures';
import { makeSmartHomeDevice } from './smartHomeDevices';
import { getSite, type World } from './world';

export function createCameras(world: World, keys: Keys, cloud: CameraCloud): Routes {
  world.files.set('garage-motion', { name: 'garage.png', type: 'image/png', bytes: readPicture('garage') });
  /** Which code the service holds for a camera; the camera itself may have another. */
  const codes = new Map<string, string>();
  const getCode = (deviceId: string) => codes.get(deviceId) ?? FIRST_CODE;

  const findBySerial = (call: Call) => {
    // Looks only in the site of the call, so a serial that belongs to another site is refused as
    // well.
    const camera = getDevices(getSite(world, call)).find(({ serial }) => serial === call.text('deviceSerial'));
    if (!camera) throw new Refusal('404', ['This camera is no longer part of the plant', '该摄像头已不在电站中']);
    return camera;
  };

  const bind = (call: Call) => {
    const site = getSite(world, call);
    const serial = call.text('deviceSerial');
    if (!serial) throw new Refusal('400', ['Enter the serial number', '请输入序列号']);
    // The device id is built from the serial, so binding it twice would put two devices with one
    // id, and one shared code, into the list.
    if (getDevices(site).some((device) => device.serial === serial)) throw new Refusal('409', ['This camera is bound already', '该摄像头已绑定']);
    const name = call.text('deviceName') || (['Camera', '摄像头'] as const);
    const camera = makeSmartHomeDevice(site, `camera-${serial}`, 'yscamera', name, 'device_model_0004', call.text('roomId') || null, { serial });
    if (call.text('password')) {
      // Must come before the next line, where getCode reads back what was just stored.
      codes.set(camera.id, keys.decryptCameraPassword(call.text('password')));
      cloud.setCode(serial, getCode(camera.id));
    }
    // Comes last, so that a password which fails to decrypt leaves no camera in the list.
    getDevices(site).push(camera);
    return { deviceId: camera.id };
  };

  return {
    'POST /quon/v1/device/getYsToken': () => cloud.issueToken(),
    'GET /quon/v1/device/getAppKey': () => cloud.appKey,

    'POST /quon/v1/device/getCameraList': (call) => {
      const site = getSite(world, call);
      return getDevices(site)
        .filter(({ typeId }) => typeId === 'yscamera')
        .map((camera) => ({
          deviceId: camera.id,
          deviceSerial: camera.serial,
          deviceName: call.say(camera.name),
          deviceModel: camera.model,
          channelNo: 1,
          status: camera.isOnline ? 1 : 0,
          validateCode: call.text('publicKey') ? keys.encryptTo(call.text('publicKey'), getCode(camera.id)) : '',
          fileId: camera.settings.fileId ?? '',
        }));
    },

    'POST /quon/v1/device/getCameraDetail': (call) => ({ validateCode: Buffer.from(getCode(getDevice(world, call).device.id)).toString('base64') }),

    'POST /quon/v1/device/bindCameraFile': (call) => {
      // getCameraList hands this id back as fileId.
      getDevice(world, call).device.settings.fileId = call.text('fileId');
      return true;
    },

    'POST /quon/v1/device/updateYsCameraName': (call) => {
      findBySerial(call).name = call.text('deviceName');
      return true;
    },

    'POST /quon/v1/device/updateYsCameraPassword': (call) => {
      const camera = findBySerial(call);
      const code = keys.decryptSecret(call.text('newPassword'), call.text('publicKey'));
      // If the code was changed at the camera to ABC, the service goes on giving out the old one
      // until somebody enters ABC here.
      if (code !== cloud.getCode(camera.serial)) throw new Refusal('500', ['This password does not open the camera', '密码错误，无法打开该摄像头']);
      codes.set(camera.id, code);
      return true;
    },

    // For trying by hand what journeys try.
    'POST /neighbourhood/camera': (call) => cloud.behave(call.text('serial'), (call.fields.behaviour ?? {}) as CameraBehaviour),

    'POST /quon/v1/msg/listDeviceTypeDropDown': (call) => [
      { deviceType: 'camera', deviceTypeName: call.say(['Camera', '摄像头']) },
      { deviceType: 'inverter', deviceTypeName: call.say(['Inverter', '逆变器']) },
    ],
    'POST /quon/v1/device/cameraBind': bind,
    'POST /quon/quonPlatform/deviceInsert/cameraBind': bind,
  };
}
