import { queryClient } from '@/stores/queryClient';

export type LoadingState = 'loading' | 'failed' | 'ready';

/** A question to the service as those parts see it that show how it stands. */
export type Asked = {
  state: LoadingState;
  /** Why the last read failed, also while an older answer is shown. */
  error: unknown;
  /** True while something is missing that the question needs: nobody asks it. */
  isOff?: boolean;
  /** The user has asked again and waits for the answer. */
  isAsked?: boolean;
  /** Asks again for the user; yields why that failed. */
  refresh: () => Promise<unknown>;
};

/** How the questions stand that one content is made of: a failure comes before waiting, and what isn't asked has nothing to show. */
export function joinStates(questions: readonly Asked[]): LoadingState | 'empty' {
  const open = questions.filter(({ state }) => state !== 'ready');
  if (open.some(({ state }) => state === 'failed')) return 'failed';
  if (open.some(({ isOff }) => !isOff)) return 'loading';
  return open.length > 0 ? 'empty' : 'ready';
}

/** Those whose last read has failed, also where an older answer stands. */
export const findFailed = (questions: readonly Asked[]) => questions.filter(({ state, error }) => state === 'failed' || Boolean(error));

/** Asks all those again that have failed, and with them whatever else has failed on the page. */
export function askFailed(questions: readonly Asked[]) {
  findFailed(questions).forEach(({ refresh }) => void refresh());
  void queryClient.refetchQueries({ type: 'active', predicate: ({ state }) => state.status === 'error' }, { cancelRefetch: false });
}
