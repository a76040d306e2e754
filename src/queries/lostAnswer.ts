import i18n from '@/i18n';
import { wait } from '@/lib/wait';
import { isDeliberate, ServiceRefusal } from '@/services/answers';

const EVERY_MS = 2000;
/** One answer that doesn't come must not hold up the next question. */
const READ_MS = 4000;

/** Nobody can tell what has come of a command. */
export class UnknownOutcome extends ServiceRefusal {}

type Told<State> = {
  /** Who was told, in the user's language. */
  name: string;
  read: (signal: AbortSignal) => Promise<State>;
  /** Null for a state that doesn't tell. */
  hasFollowed: (state: State) => boolean | null;
  /** How often it is asked, until it has usually followed. Not for how long: the app may be put away meanwhile. */
  times: number;
};

/**
 * For a command that has failed: perhaps only its answer was lost, and who was told has followed.
 * Otherwise it throws why the command failed, or an `UnknownOutcome`.
 */
export async function requireFollowed<State>(failure: unknown, { name, read, hasFollowed, times }: Told<State>): Promise<void> {
  if (isDeliberate(failure)) throw failure;
  let outcome: boolean | null = null;
  for (let time = 0; time < times; time += 1) {
    if (time > 0) await wait(EVERY_MS);
    const end = new AbortController();
    const timer = setTimeout(() => end.abort(), READ_MS);
    outcome = await read(end.signal).then(hasFollowed, () => outcome);
    clearTimeout(timer);
    if (outcome) return;
  }
  throw outcome === null ? new UnknownOutcome(`${name}: ${i18n.t('security.status.unknown')}`) : failure;
}
