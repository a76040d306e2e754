/*
 * Joins a site's id and time zone with the result of `useDashboardScenes`, whose properties win
 * where names coincide.
 */
import { ScenesSection } from '@/components/scene/ScenesSection';
import type { Zone } from '@/lib/siteTime';
import { useDashboardScenes } from './useDashboard';

export const DashboardScenes = (site: { siteId: string; siteTimezone: Zone }) => <ScenesSection {...site} {...useDashboardScenes(site.siteId)} />;
