/*
 * Holds the selected site, the loaded lists and the chart filters in one zustand store, open to
 * components and plain functions alike. Session code fills the site and the lists, partly through
 * the setters and partly with `setState`, and empties everything through `reset` when the user's
 * caches are cleared. Nothing is written to the phone from here; session code does that. The two
 * hooks at the end reduce the selection to an id as text.
 */
import { create } from 'zustand';
import type { Zone } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import { createDefaultDeviceFilters, createDefaultStatsFilters, followToday, type DeviceFilters, type StatsFilters } from './chartFilters';
import { canLoadSiteData, type FamilyRecord, type SiteRecord } from './siteRecords';
import { resolveUpdate, type Update } from './store';

/**
 * Carries the status along so that `canLoadSiteData` can judge the selection without the list.
 */
export type SelectedSite = {
  containerId: string;
  containerName: string;
  status?: string | number | null;
  timezone?: string | null;
};

type SiteFields = {
  site: SelectedSite | null;
  /**
   * Stands apart from `site`: `setSite` leaves it as it was.
   */
  siteTimezone: string | null;
  /** The last loaded page of sites, whatever its filter. */
  siteList: SiteRecord[];
  /** The last loaded page without a filter. */
  allSiteList: SiteRecord[];
  /**
   * Tells the empty list after a failed load from that of an account without sites.
   */
  siteListLoadFailed: boolean;
  /** The selection has been checked against a loaded list. */
  siteListValidated: boolean;
  familyList: FamilyRecord[];
  chartsLoading: boolean;
  statsFilters: StatsFilters;
  deviceFilters: DeviceFilters;
};

type SiteState = SiteFields & {
  setSite: (site: SelectedSite | null) => void;
  setSiteTimezone: (siteTimezone: string | null) => void;
  setSiteList: (siteList: SiteRecord[]) => void;
  setAllSiteList: (allSiteList: SiteRecord[]) => void;
  setSiteListLoadFailed: (siteListLoadFailed: boolean) => void;
  setSiteListValidated: (siteListValidated: boolean) => void;
  setFamilyList: (familyList: FamilyRecord[]) => void;
  setChartsLoading: (chartsLoading: boolean) => void;
  setStatsFilters: (filters: Update<StatsFilters>) => void;
  setDeviceFilters: (filters: Update<DeviceFilters>) => void;
  resetFilters: (zone: Zone) => void;
  followToday: (lastDay: string, zone: Zone) => void;
  reset: () => void;
};

const createFilters = (zone?: Zone) => ({ statsFilters: createDefaultStatsFilters(zone), deviceFilters: createDefaultDeviceFilters(zone) });

/**
 * A function rather than a constant, so that a reset builds new arrays and asks for the filter
 * defaults again.
 */
const createStart = (): SiteFields => ({
  site: null,
  siteTimezone: null,
  siteList: [],
  allSiteList: [],
  siteListLoadFailed: false,
  siteListValidated: false,
  familyList: [],
  chartsLoading: false,
  ...createFilters(),
});

export const useSiteStore = create<SiteState>()((set) => ({
  ...createStart(),
  setSite: (site) => set({ site }),
  setSiteTimezone: (siteTimezone) => set({ siteTimezone }),
  setSiteList: (siteList) => set({ siteList }),
  setAllSiteList: (allSiteList) => set({ allSiteList }),
  setSiteListLoadFailed: (siteListLoadFailed) => set({ siteListLoadFailed }),
  setSiteListValidated: (siteListValidated) => set({ siteListValidated }),
  setFamilyList: (familyList) => set({ familyList }),
  setChartsLoading: (chartsLoading) => set({ chartsLoading }),
  // Resolved inside `set`, against the filters held at that moment and not those a component last
  // rendered.
  setStatsFilters: (update) => set(({ statsFilters }) => ({ statsFilters: resolveUpdate(update, statsFilters) })),
  setDeviceFilters: (update) => set(({ deviceFilters }) => ({ deviceFilters: resolveUpdate(update, deviceFilters) })),
  resetFilters: (zone) => set(createFilters(zone)),
  // The inner `followToday` is the imported function, not this action; what it returns is merged
  // into the state.
  followToday: (lastDay, zone) => set(({ statsFilters, deviceFilters }) => followToday(statsFilters, deviceFilters, lastDay, zone)),
  // `set` merges, so the actions survive while the fields of `SiteFields` go back to their start.
  reset: () => set(createStart()),
}));

/** Empty while no site is selected. */
export const useSelectedSiteId = () => useSiteStore(({ site }) => toText(site?.containerId));

/** Empty also while the selected site has nothing to show yet: who has only asked to join it may not look. */
export const useReadableSiteId = () => useSiteStore(({ site }) => (canLoadSiteData(site) ? toText(site?.containerId) : ''));
