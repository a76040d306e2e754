/*
 * Runs the session functions against the real stores and localStorage, with the service calls and
 * the file deletion replaced by mocks. Much of it is about order: answers are held back, then
 * released after a newer request, another sign-in or a sign-out, and the stores must show the
 * state that belongs to the present user. The rest checks which site gets selected, what a failed
 * read leaves in place and what remains after the session ends. The tests share the module-level
 * stores, so they rely on the reset before each of them.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { deleteAppFiles } from '@/platform/appFiles';
import { getUnReadCount } from '@/services/api/messages';
import { searchAppContainerList, type ContainerRecord } from '@/services/api/site';
import {
  initAuthFromStorage,
  loadRememberedLogin,
  saveAuthTokenToStorage,
  saveRememberedLogin,
  saveUserInfoToStorage,
  type StoredUserInfo,
} from '@/services/authStorage';
import { getAuthToken, RequestError, setAuthToken } from '@/services/request';
import { defaultUser, useAuthStore } from './auth';
import { useMessageStore } from './messages';
import { clearUserDataCaches, endSession, refreshSiteList, refreshUnread, rememberSelectedSite, restoreSelectedSite } from './session';
import { useSiteStore } from './site';
import { fetchSiteList } from './siteQueries';

// Vitest lifts these calls above the imports, so the session code gets the mocks from its first
// import on. A mock without an answer of its own returns undefined.
vi.mock('@/services/api/site', () => ({ searchAppContainerList: vi.fn() }));
vi.mock('@/services/api/messages', () => ({ getUnReadCount: vi.fn() }));
vi.mock('@/platform/appFiles', () => ({ deleteAppFiles: vi.fn() }));
vi.mock('@/services/api/family', () => ({ searchFamilyInfos: vi.fn() }));

/**
 * With the default of one page the list is complete, so a site that isn't on it is gone. A higher
 * count says that more sites follow.
 */
const page = (list: ContainerRecord[], pages = 1) => ({ code: '200', data: { list, pages, pageNum: 1, pageSize: 20, total: list.length } });
const online = { homeId: 1, homeName: 'Harbour', status: 1 };
const inReview = { homeId: 2, homeName: 'Beach', status: 5 };
const offline = { homeId: 3, homeName: 'Berlin', status: 2 };
const beingBuilt = { homeId: 4, homeName: 'Hill', status: 4 };

/**
 * The answer stands for all later calls until it is replaced or reset. The cast lets through
 * answers that the real type forbids, such as refusals without data.
 */
const answerWith = (answer: unknown) => vi.mocked(searchAppContainerList).mockResolvedValue(answer as never);
const selected = () => useSiteStore.getState().site?.containerId ?? null;
/**
 * Spells out the storage key instead of importing it, so a changed key, which would lose the sites
 * users have stored, fails here.
 */
const storedFor = (userId: string) => localStorage.getItem(`quon:selectedSite:${userId}`);

/**
 * Going from one user straight to another keeps a token throughout, so onSignOut listeners are not
 * called. Tests that switch users this way check that late answers are dropped without a sign-out
 * in between.
 */
function signIn(userId: string) {
  useAuthStore.getState().setUser({ ...defaultUser, userId, token: `token-${userId}` });
}

// The caches go first, while the previous test's user may still be signed in, and the storage is
// emptied after them. The mock reset also drops one-time answers that were left over. Signing in
// comes last, so that each test starts with user 42 and no site.
beforeEach(() => {
  clearUserDataCaches();
  localStorage.clear();
  vi.mocked(searchAppContainerList).mockReset();
  signIn('42');
});

describe('a page of the site list', () => {
  const ask = (pageNum = 1) => fetchSiteList({ pageNum, pageSize: 2 });
  const asked = () => vi.mocked(searchAppContainerList).mock.calls.map(([{ pageNum }]) => pageNum);

  // The fake clock has to run before the first request, because the test later moves time on to
  // make the kept answer too old.
  it('is asked for once at a time, anew after a failure, and again after a moment', async () => {
    vi.useFakeTimers();
    vi.mocked(searchAppContainerList).mockRejectedValueOnce(new Error('offline'));
    await expect(ask()).rejects.toThrow('offline');
    answerWith({ code: '200', data: { list: [online, offline], total: 3 } });
    const [first, same, second] = await Promise.all([ask(), ask(), ask(2)]);
    // Identity, not equality: the two simultaneous calls for page 1 share one request and one
    // result. The calls so far are the failed one, the shared one and page 2.
    expect(same).toBe(first);
    // A failure is not kept, otherwise the second 1 would be missing here.
    expect(asked()).toEqual([1, 1, 2]);
    // A service that tells only how many there are has a last page, too.
    expect([first.hasMore, second.hasMore]).toEqual([true, false]);
    // With three sites and two to a page, page 1 has more and page 2 has not. After two seconds
    // the answer for page 1 no longer serves, and a fourth request goes out.
    vi.advanceTimersByTime(2000);
    await ask();
    expect(asked()).toEqual([1, 1, 2, 1]);
    vi.useRealTimers();
  });
});

describe('the selected site', () => {
  // Each row gives the list, the site selected before and the one expected after. The list is
  // complete in all rows, so site 9 counts as gone. Site 2 gives way to one with data, but site 4
  // stays even though site 1 has data, and a null record is passed over.
  it.each([
    ['the first with data', [inReview, online, offline], null, '1'],
    ['the first when none has data', [inReview], null, '2'],
    ['none on an empty list', [], null, null],
    ['the chosen one', [online, offline], '3', '3'],
    ['another when the chosen one is gone', [online], '9', '1'],
    ['the first with data once there is one, in place of one under review', [inReview, offline], '2', '3'],
    ['the plant that an installer has chosen to bring into service', [online, beingBuilt], '4', '4'],
    ['the first that can be read', [null as never, online], null, '1'],
  ])('becomes %s', async (_name, list, before, after) => {
    // The service sends numeric ids, while the selection holds them as text.
    if (before) useSiteStore.getState().setSite({ containerId: before, containerName: '' });
    answerWith(page(list));
    await refreshSiteList();
    expect(selected()).toBe(after);
  });

  it('has a text for its name, whatever the service sends', async () => {
    answerWith(page([{ ...online, homeName: { en: 'Harbour' } as never }]));
    await refreshSiteList();
    expect(useSiteStore.getState().site).toMatchObject({ containerId: '1', containerName: '' });
  });

  // Site 9 is missing from all these answers, yet none proves that it is gone: the first has two
  // more pages, the second belongs to a search, and the others failed. A refusal counts as a
  // failure even when it carries an empty list, so the code has to be looked at before the data.
  it('stays while the list has further pages, is filtered, refused or out of reach', async () => {
    useSiteStore.getState().setSite({ containerId: '9', containerName: 'Far down' });
    answerWith(page([online], 3));
    await refreshSiteList();
    answerWith(page([]));
    await refreshSiteList('2', { force: true });
    for (const data of [undefined, [], { list: [] }]) {
      answerWith({ code: '500', msg: 'busy', data });
      await refreshSiteList('', { force: true });
      expect(useSiteStore.getState().siteListLoadFailed).toBe(true);
    }
    vi.mocked(searchAppContainerList).mockRejectedValue(new Error('offline'));
    await refreshSiteList('', { force: true });
    expect(selected()).toBe('9');
  });

  it('survives a restart and is forgotten at sign-out', async () => {
    localStorage.setItem('quon:selectedSite:42', JSON.stringify({ containerId: '3', containerName: 'Berlin' }));
    answerWith(page([online, offline]));
    // Deliberately not awaited: the list is refreshed while the stored site is still being read.
    // If the refresh didn't take the restored choice into account, it would pick site 1, the first
    // with data, and site 3 would be lost.
    restoreSelectedSite('42');
    await Promise.all([rememberSelectedSite('42'), refreshSiteList()]);
    expect(selected()).toBe('3');
    expect(JSON.parse(storedFor('42')!).containerId).toBe('3');
    clearUserDataCaches();
    // Gives the removal from storage a turn to finish, since clearUserDataCaches is not awaited.
    await Promise.resolve();
    expect([selected(), storedFor('42')]).toEqual([null, null]);
  });

  // User 43 signs in while the site of user 42 is still being read, so the result has to be
  // checked against the present user before it is set.
  it('never passes to the next user', async () => {
    localStorage.setItem('quon:selectedSite:42', JSON.stringify({ containerId: '3', containerName: 'Berlin' }));
    const restored = restoreSelectedSite('42');
    signIn('43');
    await restored;
    expect(selected()).toBeNull();
  });
});

it('stays with the area that knows the sites of a session from before areas were kept', async () => {
  // Fresh modules start without the state that earlier tests left. The stores and mocks imported
  // at the top belong to the old instances, so the test must import its own and sign in again.
  vi.resetModules();
  const { refreshSiteList: refresh } = await import('./session');
  const { useAuthStore: auth } = await import('./auth');
  const list = vi.mocked((await import('@/services/api/site')).searchAppContainerList);
  auth.getState().setUser({ ...defaultUser, userId: '42', token: 'token-42' });
  const getStored = () => localStorage.getItem('APP_API_BASE_URL');
  // An empty list doesn't show that this area knows the user, so nothing is stored. One site is
  // enough to settle it, and waitFor allows for a write that ends after the refresh.
  list.mockResolvedValue(page([]));
  await refresh('', { force: true });
  expect(getStored()).toBeNull();
  list.mockResolvedValue(page([online]));
  await refresh('', { force: true });
  await vi.waitFor(() => expect(getStored()).toBeTruthy());
});

it('leaves nothing of a user behind at the end of the session, but remembers the login', async () => {
  // Fills each place that holds something of the user: storage, the token in memory and the
  // stores. The remembered login is the one thing expected to survive.
  await Promise.all([saveAuthTokenToStorage('token-42'), saveUserInfoToStorage({ userId: '42' } as StoredUserInfo)]);
  await saveRememberedLogin('user', { username: 'ann@example.com', password: 'secret' });
  setAuthToken('token-42');
  answerWith(page([online]));
  await refreshSiteList();
  useMessageStore.getState().setUnreadCounts(3, 1);
  // The reset before the test may already have deleted files; clearing the calls makes the check
  // below count endSession alone.
  vi.mocked(deleteAppFiles).mockClear();

  await endSession();
  expect(deleteAppFiles).toHaveBeenCalled();
  expect([getAuthToken(), await initAuthFromStorage()]).toEqual([null, { token: null, user: null }]);
  // toEqual passes over undefined fields but not over null or empty ones, so defaultUser, with its
  // empty loginLocation, would not match here.
  expect(useAuthStore.getState().user).toEqual({ email: '', username: null, token: null, userId: null });
  expect(useSiteStore.getState()).toMatchObject({ site: null, siteList: [], allSiteList: [], siteListValidated: false });
  expect(useMessageStore.getState()).toMatchObject({ unread: 0, unreadAlarm: 0 });
  expect(await loadRememberedLogin('user')).toMatchObject({ username: 'ann@example.com' });
});

it('takes only the newest answer, and none after signing out', async () => {
  const answers: ((answer: unknown) => void)[] = [];
  // Keeps the resolver of each request in the order of asking, so the test can answer them in any
  // order.
  vi.mocked(searchAppContainerList).mockImplementation(() => new Promise((resolve) => answers.push(resolve as never)));
  const slow = refreshSiteList('', { force: true });
  const fast = refreshSiteList('', { force: true });
  // The requests may start a little after the calls, so the test waits until both resolvers exist.
  // The second is then answered first, and the older answer must not replace site 1 by site 3.
  await vi.waitFor(() => expect(answers).toHaveLength(2));
  answers[1]!(page([online]));
  await fast;
  answers[0]!(page([offline]));
  await slow;
  expect(selected()).toBe('1');

  const failing = refreshSiteList('', { force: true });
  const good = refreshSiteList('', { force: true });
  await vi.waitFor(() => expect(answers).toHaveLength(4));
  answers[3]!(page([online]));
  await good;
  // Resolving with a rejected promise makes the request fail. This failure is older than the good
  // answer and must not mark the list as failed.
  answers[2]!(Promise.reject(new Error('offline')));
  await failing;
  expect(useSiteStore.getState().siteListLoadFailed).toBe(false);

  const late = refreshSiteList('', { force: true });
  await vi.waitFor(() => expect(answers).toHaveLength(5));
  // Signs out with a request still open; its answer must not fill the emptied list.
  clearUserDataCaches();
  useAuthStore.getState().setUser(defaultUser);
  answers[4]!(page([offline]));
  await late;
  expect(useSiteStore.getState().siteList).toEqual([]);
});

it('shows the unread counts of the present account only', async () => {
  let answerFirst = (_answer: unknown) => {};
  vi.mocked(getUnReadCount).mockImplementationOnce(() => new Promise((resolve) => (answerFirst = resolve as never)));
  const first = refreshUnread();
  await vi.waitFor(() => expect(getUnReadCount).toHaveBeenCalled());
  // The request of user 42 is still open here. Its 99 arrives after the 5 of user 43 and has to be
  // dropped.
  signIn('43');
  vi.mocked(getUnReadCount).mockResolvedValue({ code: '200', data: { unReadCount: 5, unReadAlarmCount: 2 } });
  await refreshUnread();
  answerFirst({ code: '200', data: { unReadCount: 99, unReadAlarmCount: 99 } });
  await first;
  expect(useMessageStore.getState()).toMatchObject({ unread: 5, unreadAlarm: 2 });
});

it('knows no sites after a failed read, but keeps those that it knows after a look in passing', async () => {
  const getState = () => useSiteStore.getState();
  vi.mocked(searchAppContainerList).mockRejectedValue(new Error('offline'));
  // Even with keep, a failure is reported as long as no sites are known. Once a list has been
  // read, keep leaves both the sites and the flag alone, and a failed refresh without it empties
  // the list.
  await refreshSiteList('', { force: true, keep: true });
  expect(getState().siteListLoadFailed).toBe(true);
  answerWith(page([online]));
  await refreshSiteList('', { force: true });
  answerWith({ code: '500' });
  await refreshSiteList('', { force: true, keep: true });
  expect([getState().allSiteList.length, getState().siteListLoadFailed]).toEqual([1, false]);
  await refreshSiteList('', { force: true });
  expect([getState().allSiteList.length, getState().siteListLoadFailed]).toEqual([0, true]);
});

it('counts nothing after a failed read, but keeps what it knows after a look in passing', async () => {
  // Setting the counts also clears hasFailed, so the first check starts from a known good state.
  // Without keep, the same refusal sets the count to 0 and raises the flag.
  useMessageStore.getState().setUnreadCounts(3, 1);
  vi.mocked(getUnReadCount).mockResolvedValue({ code: '500' });
  await refreshUnread({ keep: true });
  expect(useMessageStore.getState()).toMatchObject({ unread: 3, hasFailed: false });
  await refreshUnread();
  expect(useMessageStore.getState()).toMatchObject({ unread: 0, hasFailed: true });
});

it('asks once more when an answer was cut off', async () => {
  vi.useFakeTimers();
  // The status is 200, but the body could not be parsed. The first call fails this way and the
  // later ones succeed, so the count of 4 can only come from a repeat.
  const cutOff = new RequestError('RESPONSE_PARSE_ERROR', 'Failed to parse JSON response', { status: 200, isParseError: true });
  vi.mocked(getUnReadCount)
    .mockRejectedValueOnce(cutOff)
    .mockResolvedValue({ code: '200', data: { unReadCount: 4 } });
  const counted = refreshUnread();
  // The async variant also lets promises settle between timers, which a repeat after a pause
  // needs. The promise is awaited afterwards, because under fake timers it would not finish by
  // itself.
  await vi.advanceTimersByTimeAsync(2000);
  expect(await counted).toEqual({ unReadCount: 4 });
  vi.useRealTimers();
});

// The open request may have been counted before something was read, so a forced one must not join
// it. The earlier caller gets the newer 4 as well, not the 5 of its own answer.
it('asks for the unread counts anew after something was read, whatever is still under way', async () => {
  let answerFirst = (_answer: unknown) => {};
  vi.mocked(getUnReadCount).mockImplementationOnce(() => new Promise((resolve) => (answerFirst = resolve as never)));
  const first = refreshUnread();
  await vi.waitFor(() => expect(answerFirst).toHaveLength(1));
  vi.mocked(getUnReadCount).mockResolvedValue({ code: '200', data: { unReadCount: 4, unReadSystemCount: 4 } });
  await refreshUnread({ force: true });
  answerFirst({ code: '200', data: { unReadCount: 5, unReadSystemCount: 5 } });
  expect(await first).toMatchObject({ unReadCount: 4 });
  expect(useMessageStore.getState()).toMatchObject({ unread: 4, counts: { unReadSystemCount: 4 } });
});
