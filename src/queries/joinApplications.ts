import { toText } from '@/lib/text';
import { APPROVED, REJECTED, type ReviewStatus } from '@/models/members/review';
import { requireSuccess } from '@/services/answers';
import {
  getFamilyJoinApplicationMsgs,
  joinFamilyApplyReview,
  saveFamilyJoinApplication,
  type FamilyJoinApplication,
  type JoinApplicationRecord,
} from '@/services/api/family';
import type { ApiEnvelope } from '@/services/request';
import { useAuthStore } from '@/stores/auth';
import { command } from './command';
import { toPage } from './pages';
import { siteDetailsKey } from './siteMembers';
import { changedSiteLists } from './sites';
import { editLists, usePagedQuery } from './usePagedQuery';

const PAGE_SIZE = 20;
/** New ones also come while one looks. */
const REFRESH_MS = 60_000;

export const joinApplicationsKey = ['messages', 'family'];

const getMemberId = () => useAuthStore.getState().user.userId ?? null;

export const applicationId = (application: JoinApplicationRecord) => toText(application.applicationId);

/** Who asks to join the user's sites, and whom the user has asked. */
export const useJoinApplications = () =>
  usePagedQuery<JoinApplicationRecord>({
    key: joinApplicationsKey,
    readPage: async (pageNum) => {
      const page = requireSuccess(await getFamilyJoinApplicationMsgs({ pageNum, pageSize: PAGE_SIZE, memberId: getMemberId() }));
      return toPage(page?.list, PAGE_SIZE);
    },
    idOf: applicationId,
    everyMs: REFRESH_MS,
  });

/** Asks the owner of a site to let the user in. */
export const applyToJoin = command({
  send: async (application: FamilyJoinApplication) => requireSuccess(await saveFamilyJoinApplication(application)),
  // The site is listed as one that is being reviewed.
  changes: () => [...changedSiteLists(), joinApplicationsKey],
});

/** The status that an application has after its review; null when the answer doesn't confirm it. */
const getSuccessfulFamilyReviewStatus = (answer: ApiEnvelope | undefined, status: ReviewStatus): ReviewStatus | null =>
  String(answer?.code) === '200' ? status : null;

/** Lets somebody into a site, or turns them away. */
export const reviewApplication = command({
  async send(id: string, siteId: string, isApproved: boolean) {
    const status = isApproved ? APPROVED : REJECTED;
    const answer = await joinFamilyApplyReview({ memberId: getMemberId(), containerId: siteId, applicationId: id, status });
    requireSuccess(answer);
    return getSuccessfulFamilyReviewStatus(answer, status);
  },
  shows(status, id) {
    if (status === null) return;
    editLists<JoinApplicationRecord>(joinApplicationsKey, (one) => (applicationId(one) === id ? { ...one, status, readStatus: 1 } : one));
  },
  // Who has joined is among the site's members. After a refusal the list tells what has become of it: another owner may have answered.
  changes: () => [joinApplicationsKey, siteDetailsKey],
});
