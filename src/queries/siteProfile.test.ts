/*
 * Checks which site stays selected when one is created or edited while the user moves on or the
 * service's list lags behind. The calls to the site service are mocked, while the stores, the
 * query client and the commands are the real ones. Each test starts at site 1 with sites 1 and 3
 * listed, and sets the service's answers itself.
 */
import { QueryObserver } from '@tanstack/react-query';
import { beforeEach, expect, it, vi } from 'vitest';
import { wait } from '@/lib/wait';
import { emptyPrefill, toSiteForm } from '@/models/sites/siteForm';
import { ServiceRefusal } from '@/services/answers';
import { addContainer, editContainer, searchAppContainerList } from '@/services/api/site';
import { defaultUser, useAuthStore } from '@/stores/auth';
import { queryClient } from '@/stores/queryClient';
import { clearUserDataCaches, refreshSiteList } from '@/stores/session';
import { useSiteStore } from '@/stores/site';
import { createSite, updateSite } from './siteProfile';
import { followRefusals } from './sites';

// Vitest lifts these mocks above the imports, so the modules under test load with them in place.
vi.mock('expo-router', () => ({ useIsFocused: vi.fn() }));
vi.mock('@/services/api/site', () => ({ addContainer: vi.fn(), editContainer: vi.fn(), searchAppContainerList: vi.fn() }));

const form = { ...toSiteForm(emptyPrefill), name: 'Lighthouse' };
/**
 * Site 7, which the tests create, is left out on purpose: the list doesn't know it yet.
 */
const sites = ['1', '3'].map((containerId) => ({ containerId, containerName: `Site ${containerId}`, status: 1 }));
const select = (containerId: string) => useSiteStore.getState().setSite({ containerId, containerName: '' });
const selected = () => useSiteStore.getState().site?.containerId;

beforeEach(() => {
  clearUserDataCaches();
  useAuthStore.getState().setUser({ ...defaultUser, userId: '42', token: 'token' });
  useSiteStore.setState({ allSiteList: sites });
  select('1');
});

it.each([
  ['stays selected though the list lacks it', '7', '7'],
  ['leaves the user at another that was chosen meanwhile', '3', '3'],
])('a new site %s', async (_name, chosen, after) => {
  vi.mocked(addContainer).mockResolvedValue({ code: '200', data: { containerId: 7 } } as never);
  // The list's answer is held back, so the test can choose a site while the refresh begun by
  // createSite still waits.
  const list = Promise.withResolvers<never>();
  vi.mocked(searchAppContainerList).mockReturnValue(list.promise);
  await createSite(form, 'en');
  // The new site is selected before the list has answered, and the numeric id 7 has become text.
  expect(selected()).toBe('7');
  select(chosen);
  list.resolve({ code: '200', data: sites } as never);
  await vi.waitFor(() => expect(useSiteStore.getState().siteListValidated).toBe(true));
  // Lets work that is still queued finish, as a late change of the selection would otherwise go
  // unnoticed.
  await wait(0);
  expect(selected()).toBe(after);
});

it('a new site stays selected though no part of the service knows it yet', async () => {
  vi.mocked(searchAppContainerList).mockResolvedValue({ code: '200', data: sites } as never);
  vi.mocked(addContainer).mockResolvedValue({ code: '200', data: { containerId: 7 } } as never);
  await createSite(form, 'en');
  const stop = followRefusals();
  // Subscribing starts a query about site 7 that is refused, which followRefusals should answer
  // with a new look at the list.
  const leave = new QueryObserver(queryClient, { queryKey: ['collector', '7'], queryFn: () => Promise.reject(new ServiceRefusal()) }).subscribe(() => {});
  // Forgets the calls made by createSite, so the wait below is met only by a later one. The mocked
  // answer stays.
  vi.mocked(searchAppContainerList).mockClear();
  await vi.waitFor(() => expect(searchAppContainerList).toHaveBeenCalled());
  await wait(0);
  expect(selected()).toBe('7');
  leave();
  stop();

  // Neither do later looks at the list take it away, until it was there and is gone.
  const seen = [];
  // The list lacks site 7, then holds it, then lacks it again. Only the last step counts as a
  // removal, and the selection falls back to site 1.
  for (const list of [sites, [...sites, { containerId: '7', containerName: 'Lighthouse', status: 4 }], sites]) {
    vi.mocked(searchAppContainerList).mockResolvedValue({ code: '200', data: list } as never);
    await refreshSiteList('', { force: true, keep: true });
    seen.push(selected());
  }
  expect(seen).toEqual(['7', '7', '1']);
});

it('a new site leaves the user at another that was chosen before it was there', async () => {
  vi.mocked(searchAppContainerList).mockResolvedValue({ code: '200', data: sites } as never);
  // The choice changes during the request, after createSite has noted site 1 as selected. Finding
  // site 3 afterwards, it doesn't select site 7.
  vi.mocked(addContainer).mockImplementation(async () => {
    select('3');
    return { code: '200', data: { containerId: 7 } };
  });
  await createSite(form, 'en');
  expect(selected()).toBe('3');
});

it('an edited site leaves the user at another that was chosen meanwhile', async () => {
  vi.mocked(searchAppContainerList).mockResolvedValue({ code: '200', data: sites } as never);
  // Site 1 is both the edited and the formerly selected one, so finding site 3 means that the user
  // has gone on, and the edit must not select site 1 again.
  vi.mocked(editContainer).mockImplementation(async () => {
    select('3');
    return { code: '200' };
  });
  await updateSite('1', form, 'en');
  expect(selected()).toBe('3');
});
