import { QueryObserver } from '@tanstack/react-query';
import { expect, it, vi } from 'vitest';
import { ServiceRefusal } from '@/services/answers';
import { searchAppContainerList } from '@/services/api/site';
import { queryClient } from '@/stores/queryClient';
import { useSiteStore } from '@/stores/site';
import { followRefusals } from './sites';

vi.mock('expo-router', () => ({ useIsFocused: vi.fn() }));
vi.mock('@/services/api/site', () => ({ searchAppContainerList: vi.fn() }));

const makeSite = (containerId: string) => ({ containerId, containerName: '', status: 1 });
const [first, last] = [makeSite('1'), makeSite('250')];

it('leaves a site that is in no page of the list once it is refused, and looks once for one that is still there', async () => {
  let pages = [[first], [last]];
  vi.mocked(searchAppContainerList).mockImplementation(async ({ pageNum = 1 }) => ({
    code: '200',
    data: { list: pages[pageNum - 1], pages: pages.length },
  }));
  const getLooks = () => vi.mocked(searchAppContainerList).mock.calls.filter(([{ pageNum }]) => pageNum === 1).length;
  const getSelected = () => useSiteStore.getState().site?.containerId;
  useSiteStore.setState({ site: last, allSiteList: [first] });
  const stop = followRefusals();

  let isRefused = true;
  const ask = async () => (isRefused ? Promise.reject(new ServiceRefusal()) : 'fine');
  const price = new QueryObserver(queryClient, { queryKey: ['price', '250'], queryFn: ask });
  const leave = price.subscribe(() => {});
  await vi.waitFor(() => expect(getLooks()).toBe(1));
  await price.refetch();
  await price.refetch();
  expect([getSelected(), getLooks()]).toEqual(['250', 1]);

  isRefused = false;
  await price.refetch();
  isRefused = true;
  pages = [[first]];
  await price.refetch();
  await vi.waitFor(() => expect(getSelected()).toBe('1'));
  leave();
  stop();
});
