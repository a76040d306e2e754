import { expect, it } from 'vitest';
import type { SiteRecord } from '@/stores/siteRecords';
import { getSiteGateState } from './gateState';

const site = (status?: unknown) => ({ containerId: '1', containerName: 'Harbour House', status }) as SiteRecord;
const nothing = { site: null, allSiteList: [], siteListValidated: false, siteListLoadFailed: false };
const listed = (...allSiteList: SiteRecord[]) => ({ ...nothing, allSiteList, siteListValidated: true });

it.each([
  ['before the list has arrived', nothing, 'loading'],
  ['when the list could not be read', { ...nothing, siteListLoadFailed: true }, 'failed'],
  ['when a later list could not be read', { ...listed(), siteListLoadFailed: true }, 'failed'],
  ['for an account without sites', listed(), 'none'],
  ['for a site under review', { ...listed(site(5)), site: site(5) }, 'waiting'],
  ['for a site being prepared, by a status as text', { ...listed(site('4')), site: site('4') }, 'waiting'],
  ['for a site being prepared that stands further down the list', { ...listed(site(1)), site: site(4) }, 'waiting'],
  ['for the site of the last run, while the list is on its way', { ...nothing, site: site(1) }, 'ready'],
  ['for a known site while no list can be read', { ...nothing, site: site(), siteListLoadFailed: true }, 'ready'],
])('%s', (_, session, state) => expect(getSiteGateState(session)).toBe(state));
