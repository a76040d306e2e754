import type { Href } from 'expo-router';
import type { Vendor } from '@/models/strategies/vendors';

/** The page on which the time slots of a maker's inverters are edited. */
export function getScheduleRoute(vendor: Vendor, strategyMode: string, frontSystemType: string): Href {
  if (vendor === 'HYX') return '/page/vendors/HYX/weekly';
  if (vendor === 'Ginlong') return '/page/vendors/Ginlong';
  return { pathname: '/page/vendors/FOX/schedule-config', params: { strategyMode, frontSystemType } };
}
