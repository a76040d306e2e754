import type { ApiEnvelope } from '@/services/request';

export const APPLYING = 1;
export const APPROVED = 2;
export const REJECTED = 3;

export type ReviewStatus = typeof APPROVED | typeof REJECTED;

/** The status that an application has after its review; null when the service refused. */
export const getSuccessfulFamilyReviewStatus = (answer: ApiEnvelope | undefined, status: ReviewStatus): ReviewStatus | null =>
  String(answer?.code) === '200' ? status : null;
