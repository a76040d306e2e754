import { useFocusEffect } from 'expo-router';
import { useCallback, useMemo, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { isRecord, readRecords } from '@/lib/read';
import { getFailureText, requireRecord, ServiceRefusal } from '@/services/answers';
import { searchFamilyDetail, type SiteDetail, type SiteMember } from '@/services/api/family';

/** The site's profile and members, read anew whenever the page comes to the front. */
export function useSiteMembers(siteId: string) {
  const { t } = useTranslation();
  const [detail, setDetail] = useState<SiteDetail | null>(null);
  const [failure, setFailure] = useState<string | null>(null);
  const reads = useRef(0);

  /** Shows the members as they are now; only the newest read counts. */
  const refresh = useCallback(async () => {
    const number = ++reads.current;
    const read = requireRecord(await searchFamilyDetail(siteId));
    // Every site has a name and a creator; one without anything was not read.
    if (!isRecord(read) || Object.keys(read).length === 0) throw new ServiceRefusal();
    if (number !== reads.current) return;
    setDetail(read);
    setFailure(null);
  }, [siteId]);

  const load = useCallback(() => {
    const noData = t('common.noData');
    if (!siteId) {
      setFailure(noData);
      return undefined;
    }
    let isFocused = true;
    refresh().catch((error: unknown) => {
      if (isFocused) setFailure(getFailureText(error, noData));
    });
    return () => {
      isFocused = false;
      reads.current += 1;
    };
  }, [siteId, refresh, t]);
  useFocusEffect(load);

  function retry() {
    setDetail(null);
    setFailure(null);
    load();
  }

  const members = useMemo(() => readRecords(detail?.familyMemberInfoDTOS) as SiteMember[], [detail]);
  const forget = (member: SiteMember) =>
    setDetail((current) => current && { ...current, familyMemberInfoDTOS: current.familyMemberInfoDTOS?.filter((other) => other !== member) });

  return { detail, members, failure, retry, refresh, forget };
}
