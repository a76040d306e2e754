/*
 * Reads a profile through a cached query, turns it into form values and lays the user's changes
 * over them. The changes live in their own state, so a late answer or a reload replaces `stored`
 * without losing them. Until the query has data, the form is built from the prefill alone.
 */
import { useQuery } from '@tanstack/react-query';
import { useMemo, useState } from 'react';
import { isRecord } from '@/lib/read';
import { requireSuccess } from '@/services/answers';
import { searchFamilyDetail } from '@/services/api/family';
import { hasEditPrefill, readSiteDetail, toSiteForm, type SiteForm, type SitePrefill } from './siteFormModel';

async function fetchProfile(known: SitePrefill): Promise<SitePrefill> {
  const detail = requireSuccess(await searchFamilyDetail(known.containerId));
  if (!isRecord(detail)) throw new Error('The service sent no profile');
  // `known` goes along because the answer is read on top of what the prefill already holds.
  return readSiteDetail(detail, known);
}

/** What the form shows: the stored profile as far as it is known, under whatever the user has changed. */
export function useSiteForm(prefill: SitePrefill) {
  const [edits, setEdits] = useState<Partial<SiteForm>>({});
  const profile = useQuery({
    queryKey: ['siteProfile', prefill],
    queryFn: () => fetchProfile(prefill),
    enabled: prefill.containerId !== '' && !hasEditPrefill(prefill),
    staleTime: Infinity,
    gcTime: 0,
  });
  const stored = useMemo(() => toSiteForm(profile.data ?? prefill), [profile.data, prefill]);
  // Edits win key by key, so an untouched field still follows the profile when it arrives.
  const form: SiteForm = { ...stored, ...edits };
  return {
    form,
    stored,
    change: (fields: Partial<SiteForm>) => setEdits((before) => ({ ...before, ...fields })),
    isLoading: profile.isFetching,
    hasFailed: profile.isError && !profile.isFetching,
    reload: () => void profile.refetch(),
  };
}
