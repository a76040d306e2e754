import { hashKey, replaceEqualDeep, type Query, type QueryKey } from '@tanstack/react-query';
import { useAuthStore } from '@/stores/auth';
import { expectAnswer, findQuery, queryClient } from '@/stores/queryClient';
import type { Answer } from './useLiveQuery';

/** Belongs to the signed-in account, so that no answer is shown to the next one. Prefixes of `key` still find it. */
export const ownKey = (key: QueryKey, userId: unknown = useAuthStore.getState().user.userId): QueryKey => [...key, { account: userId ?? null }];

type Settling = { former: unknown[]; accepted: unknown; until: number };
const settling = new WeakMap<Query, Settling>();

/** When the answer was read that a command has made untrue. */
const outdated = new WeakMap<Query, number>();

const isEqual = (one: unknown, other: unknown) => hashKey([one]) === hashKey([other]);

/** What stands in the cache once this was read: an answer from before a change that still settles counts as the accepted one. */
export function settle<T>(queryKey: QueryKey, answer: T): T {
  const query = findQuery(queryKey);
  const change = query && settling.get(query);
  return change && Date.now() < change.until && change.former.some((former) => isEqual(former, answer)) ? (change.accepted as T) : answer;
}

/** True when the answer that was read then is known to be untrue by now. */
export function isOutdated(queryKey: QueryKey, readAt: number): boolean {
  const query = findQuery(queryKey);
  return query !== undefined && outdated.get(query) === readAt;
}

/** Reads all answers again whose keys begin so. One that is under way may not know of the latest change: it is asked for anew. */
export async function askAnew(queryKey: QueryKey) {
  await queryClient.cancelQueries({ queryKey, predicate: ({ state }) => state.data === undefined });
  await queryClient.invalidateQueries({ queryKey });
}

/** Reads one answer again, also when the page that showed it has been left. */
export const askAgain = ({ key }: Pick<Answer<unknown>, 'key'>) => queryClient.refetchQueries({ queryKey: ownKey(key), exact: true });

/** For who pulls a page down: reads all answers again whose keys begin so, and fails when one of them does. */
export async function readAnew(queryKey: QueryKey) {
  for (const query of queryClient.getQueryCache().findAll({ queryKey, type: 'active' })) expectAnswer(query.queryKey);
  await queryClient.invalidateQueries({ queryKey }, { throwOnError: true });
}

/** The last answer, if there is one, as a command may need it that goes by the present state. */
export const peekAnswer = <T>({ key }: Pick<Answer<T>, 'key' | 'read'>): T | undefined => queryClient.getQueryData(ownKey(key));

type PutOptions = {
  /** A device may take so long to take the change over: until then an answer from before it is not believed, any other is. */
  settlesMs?: number;
};

/** Shows at once what the service has accepted. What isn't known, or no longer, stays so. */
export function putAnswer<T>(answer: Pick<Answer<T>, 'key' | 'read' | 'holds'>, change: (former: T) => T, { settlesMs = 0 }: PutOptions = {}) {
  const query = findQuery(ownKey(answer.key));
  if (query) putInto<T>(query, change, settlesMs, answer.holds === 'state');
}

/** The same for all answers whose keys begin so, such as the lists that hold one device. */
export function putAnswers<T>(queryKey: QueryKey, change: (former: T) => T, holds?: Answer<T>['holds']) {
  for (const query of queryClient.getQueryCache().findAll({ queryKey })) putInto<T>(query, change, 0, holds === 'state');
}

function putInto<T>(query: Query, change: (former: T) => T, settlesMs: number, isState: boolean) {
  const { data, dataUpdatedAt, status, fetchStatus, fetchMeta } = query.state;
  // An unknown state stays unknown: the change would give its old companions a fresh date.
  if (data === undefined || (isState && status === 'error')) return;
  const accepted = replaceEqualDeep(data, change(data as T));
  if (accepted === data) return;
  const unsettled = settling.get(query);
  if (settlesMs > 0) {
    const former = unsettled && Date.now() < unsettled.until ? unsettled.former : [];
    settling.set(query, { former: [...former, data], accepted, until: Date.now() + settlesMs });
    // By then the device has followed, or it never will.
    setTimeout(() => void askAnew(query.queryKey), settlesMs);
  } else settling.delete(query);
  // What could not be read anew doesn't pass for fresh because a part of it is known.
  if (status === 'error') query.setState({ data: accepted });
  else query.setData(accepted, { updatedAt: dataUpdatedAt, manual: true });
  // An answer from before the change may be on its way.
  if (fetchStatus !== 'idle') query.fetch(undefined, { cancelRefetch: true, meta: fetchMeta ?? undefined }).catch(() => {});
}

/** For a change that only the service can tell, such as the id of a new entry: the old answer stays until the new one is there, but not after a failure. */
export function outdateAnswer({ key }: Pick<Answer<unknown>, 'key'>) {
  const queryKey = ownKey(key);
  const query = findQuery(queryKey);
  if (query) outdated.set(query, query.state.dataUpdatedAt);
  void askAnew(queryKey);
}
