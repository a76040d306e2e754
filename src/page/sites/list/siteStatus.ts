import type { SiteStatistic } from '@/services/api/site';
import { toText } from '@/lib/text';

/** The status by which the list is filtered; empty for every site. */
export type StatusFilter = '' | '1' | '2' | '3' | '4' | '5';

const looks = {
  1: { label: 'home.runStatus.online', color: '#16E1A0', countColor: '#12D49A' },
  2: { label: 'home.runStatus.offline', color: '#98B7D8', countColor: '#B7CCE1' },
  3: { label: 'home.runStatus.fault', color: '#F46B6B', countColor: '#FF5E63' },
  4: { label: 'home.building', color: '#1A92FF', countColor: '#25A3FF' },
  5: { label: 'home.pendingReview', color: '#F6AE49', countColor: '#F6AE49' },
} as const;

type SiteStatus = keyof typeof looks;

export function normalizeSiteStatus(status: unknown): SiteStatus | null {
  const number = Number(status);
  return number in looks ? (number as SiteStatus) : null;
}

/** How a card shows the status; none has no label. */
export function getStatusMeta(status: unknown) {
  const known = normalizeSiteStatus(status);
  return known ? looks[known] : { label: null, color: '#94A3B8' };
}

export function getStatusAccentColor(status: unknown): string {
  const known = normalizeSiteStatus(status);
  return known ? looks[known].countColor : '#65BEFF';
}

/** The service names its counters in the user's language; the total is known by its name. */
function isTotalStatLabel(name: unknown): boolean {
  const label = toText(name).toLowerCase();
  return label === 'all' || ['总', '全部', 'total'].some((word) => label.includes(word));
}

/** The filter behind a counter; null when it counts something unknown. */
export function toFilterStatus({ status, statusName }: SiteStatistic): StatusFilter | null {
  if (isTotalStatLabel(statusName)) return '';
  const known = normalizeSiteStatus(status);
  return known && (String(known) as StatusFilter);
}

/** The counters say that the account has no site at all. */
export const hasNoSites = (statistics: SiteStatistic[]) => statistics.some(({ status, count }) => toText(status) === '0' && !Number(count));
