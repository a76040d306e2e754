import { inPath, post, quon, type Id } from '../calls';

/** Takes a site's id. The app deletes a device with `deviceNetConfigRequest.deleteDevice`. */
export const removeDevice = (containerId: Id) => post(quon(`/quonPlatform/device/quonRemove?containerId=${inPath(containerId)}`));
