import { readRecords } from '@/lib/read';
import { requireAccepted, requireSuccess } from '@/services/answers';
import { decodeQrCode } from '@/services/api/common';
import { deviceNetConfigRequest } from '@/services/api/provisioning';
import { addDevice, getDeviceAddCache, type AddDeviceRequest } from '@/services/api/site';
import { createDeviceAdding } from '@/services/deviceSerials';
import { getCollectorCacheFormValue, normalizeCollectorModel, parseScanSerial, type CollectorModel } from '@/models/sites/collector';
import type { PickedPicture } from '@/platform/pictures';
import { command } from './command';
import { energyKey } from './energy';
import { changedSiteLists, renewSelectedSite } from './sites';
import { useLiveQuery } from './useLiveQuery';

const ENERGY_DEVICES = '1';

/** The data collectors that the service supports. */
export const useCollectorModels = () =>
  useLiveQuery<CollectorModel[]>({
    key: ['collectorModels'],
    read: async () => {
      const records = readRecords(requireSuccess(await deviceNetConfigRequest.getDeviceModel({ domain: ENERGY_DEVICES })));
      return records.map(normalizeCollectorModel).filter((model) => model !== null);
    },
    holds: 'record',
  });

const collectorDraftKey = (siteId: string) => ['collectorDraft', siteId];

/** What an earlier attempt to add the site's collector has left. */
export const useCollectorDraft = (siteId: string) =>
  useLiveQuery({
    key: collectorDraftKey(siteId),
    read: async () => getCollectorCacheFormValue(requireSuccess(await getDeviceAddCache(siteId))),
    holds: 'record',
    everyVisit: true,
    enabled: siteId !== '',
  });

/** The serial number in a picture, as the service reads it; empty when there is none. */
export const readSerialPicture = async (picture: PickedPicture) => parseScanSerial(requireAccepted(await decodeQrCode(picture)));

/** Adds collectors for one page, which may try several times. */
export function createCollectorAdding() {
  const add = createDeviceAdding();
  return command({
    send: async (request: AddDeviceRequest) => void (await add(request.deviceSN, String(request.containerId), () => addDevice(request))),
    // With its collector the site starts to report, which changes its status.
    shows: () => void renewSelectedSite().catch(() => {}),
    changes: ({ containerId }) => [collectorDraftKey(String(containerId)), energyKey(String(containerId)), ...changedSiteLists()],
  });
}
