/** What has become of somebody's wish to join a site. */
export const APPLYING = 1;
export const APPROVED = 2;
export const REJECTED = 3;

export type ReviewStatus = typeof APPROVED | typeof REJECTED;
