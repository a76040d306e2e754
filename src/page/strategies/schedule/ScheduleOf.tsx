import { Redirect } from 'expo-router';
import type { ReactNode } from 'react';
import { LoadState } from '@/components/ui/LoadState';
import { Screen } from '@/components/ui/Screen';
import { findVendor, type Vendor } from '@/models/strategies/vendors';
import { useFrontSystemType } from '@/queries/strategies';
import { getScheduleRoute } from '../scheduleRoute';

type Props = {
  siteId: string;
  vendor: Vendor;
  /** The schedule strategy that is asked for, where the page's address names one. */
  strategyMode?: string;
  title: string;
  children: ReactNode;
};

/**
 * The schedule of one maker's inverters. A site with those of another is led to that maker's page:
 * they count the time in other units, and a schedule saved on a guess would run at another hour.
 */
export function ScheduleOf({ siteId, vendor, strategyMode = '', title, children }: Props) {
  const system = useFrontSystemType(siteId);
  if (siteId && system.state !== 'ready') {
    return (
      <Screen title={title}>
        <LoadState of={system} />
      </Screen>
    );
  }
  const own = findVendor(system.data ?? '');
  if (!own || own === vendor) return children;
  // A FOX schedule is found by its strategy, which the work modes name.
  const isNamed = own !== 'FOX' || strategyMode !== '';
  return <Redirect href={isNamed ? getScheduleRoute(own, strategyMode, system.data!) : '/page/vendors/workMode'} />;
}
