import i18n from '@/i18n';
import { wait } from '@/lib/wait';
import { ServiceRefusal } from '@/services/answers';

const EVERY_MS = 2000;

type Told<State> = {
  /** Who was told, in the user's language. */
  name: string;
  read: (signal: AbortSignal) => Promise<State>;
  /** Null for a state that doesn't tell. */
  hasFollowed: (state: State) => boolean | null;
  /** When it has usually followed. */
  limitMs: number;
};

/**
 * For a command that got no answer, which `isDeliberate` tells: perhaps only that was lost, and who was told has followed.
 * Otherwise it throws why the command failed, or that nobody knows what has come of it.
 */
export async function requireFollowed<State>(failure: unknown, { name, read, hasFollowed, limitMs }: Told<State>): Promise<void> {
  const endsAt = Date.now() + limitMs;
  const end = new AbortController();
  const timer = setTimeout(() => end.abort(), limitMs + EVERY_MS);
  let outcome: boolean | null = null;
  for (;;) {
    outcome = await read(end.signal).then(hasFollowed, () => outcome);
    if (outcome || Date.now() >= endsAt) break;
    await wait(EVERY_MS, end.signal);
  }
  clearTimeout(timer);
  if (outcome === null) throw new ServiceRefusal(`${name}: ${i18n.t('security.status.unknown')}`);
  if (!outcome) throw failure;
}
