import { readRecords } from '@/lib/read';
import { requireSuccess } from '@/services/answers';
import { deviceNetConfigRequest } from '@/services/api/provisioning';
import { getDeviceAddCache } from '@/services/api/site';
import { getCollectorCacheFormValue, normalizeCollectorModel, type CollectorModel } from '@/models/sites/collector';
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
  });

/** What an earlier attempt to add the site's collector has left. */
export const useCollectorDraft = (siteId: string) =>
  useLiveQuery({
    key: ['collectorDraft', siteId],
    read: async () => getCollectorCacheFormValue(requireSuccess(await getDeviceAddCache(siteId))),
    everyVisit: true,
    enabled: siteId !== '',
  });
