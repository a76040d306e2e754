import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { readRecords } from '@/lib/read';
import { requireSuccess } from '@/services/answers';
import { deviceNetConfigRequest } from '@/services/api/provisioning';
import { getDeviceAddCache } from '@/services/api/site';
import { emptyCollectorForm, getCollectorCacheFormValue, normalizeCollectorModel, type CollectorForm } from './collectorModel';

const ENERGY_DEVICES = '1';

const fetchModels = async () => {
  const records = readRecords(requireSuccess(await deviceNetConfigRequest.getDeviceModel({ domain: ENERGY_DEVICES })));
  return records.map(normalizeCollectorModel).filter((model) => model !== null);
};

/** The form as an earlier attempt left it, under whatever the user has changed since. */
export function useCollectorForm(siteId: string) {
  const [edits, setEdits] = useState<Partial<CollectorForm>>({});
  const models = useQuery({ queryKey: ['collectorModels'], queryFn: fetchModels, staleTime: 0 });
  const cached = useQuery({
    queryKey: ['collectorForm', siteId],
    queryFn: async () => getCollectorCacheFormValue(requireSuccess(await getDeviceAddCache({ containerId: siteId, deviceType: 'communicationRod' }))),
    enabled: siteId !== '',
    staleTime: Infinity,
    gcTime: 0,
  });

  const form = { ...emptyCollectorForm, ...cached.data, ...edits };
  // The list knows a model better than an earlier attempt, and knows when it is no longer offered.
  const model = models.data ? (models.data.find(({ deviceModel }) => deviceModel === form.model?.deviceModel) ?? null) : form.model;
  return {
    form: { ...form, model },
    change: (fields: Partial<CollectorForm>) => setEdits((before) => ({ ...before, ...fields })),
    models: models.data ?? [],
    isLoadingModels: models.isFetching,
    reloadModels: models.refetch,
  };
}
