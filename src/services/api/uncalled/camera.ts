/*
 * Fetches a camera scene and starts or stops its live stream.
 */
import { get, inPath, quon, type Id } from '../calls';

export const getEnergySceneMonitoring = (id: Id) => get(quon(`/v1/device/overview/getEnergySceneMonitoring/${inPath(id)}`));

/**
 * Fixes the action first, so both stream calls build the same address.
 */
const stream = (action: string) => (cameraId: Id, homeId: Id) => get(quon(`/v1/liveStream/${action}?cameraId=${inPath(cameraId)}&homeId=${inPath(homeId)}`));

export const initPlay = stream('initPlay');

export const stopPlay = stream('stopPlay');
