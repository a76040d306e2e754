import type { QueryKey } from '@tanstack/react-query';
import { cancelled } from '@/services/request';
import { useAuthStore } from '@/stores/auth';
import { askAnew } from './changes';

type Command<Input extends unknown[], Result> = {
  /** Makes the call and judges its answer: throws what is no yes. */
  send: (...input: Input) => Promise<Result>;
  /** Brings into the cache what the service has accepted: see `putAnswer` and `outdateAnswer`. */
  shows?: (result: Result, ...input: Input) => void;
  /** The answers whose keys begin so are read again; after a refusal, too, as its reason may be a change made elsewhere. */
  changes?: (...input: Input) => readonly QueryKey[];
};

const failures = new WeakSet<object>();

/** True for the failure of something that was sent: the user learns of it wherever they are by then. */
export const isOfCommand = (error: unknown) => error instanceof Error && failures.has(error);

/**
 * What the service is told. It is over with the service's yes; what that changes is read afterwards, and nobody waits for it.
 * However it ended, it is cancelled for somebody else who has signed in meanwhile.
 */
export function command<Input extends unknown[], Result>({ send, shows, changes }: Command<Input, Result>) {
  return async (...input: Input): Promise<Result> => {
    const { token } = useAuthStore.getState().user;
    const getPresentToken = () => useAuthStore.getState().user.token;
    const isSameAccount = () => getPresentToken() === token;
    const isSomebodyElse = () => Boolean(getPresentToken()) && !isSameAccount();
    try {
      const result = await send(...input);
      if (isSomebodyElse()) throw cancelled();
      if (isSameAccount()) shows?.(result, ...input);
      return result;
    } catch (error) {
      const failure = isSomebodyElse() ? cancelled() : error;
      if (failure instanceof Error) failures.add(failure);
      throw failure;
    } finally {
      if (isSameAccount()) for (const queryKey of changes?.(...input) ?? []) void askAnew(queryKey);
    }
  };
}
