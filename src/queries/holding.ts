/** How long an answer counts. */
export type Holding =
  /** Names, lists, histories, settings: they stay until there is a newer answer. What is told of a present day, month or year `endsAt` its end: then it is unknown until it is read anew. */
  | { holds: 'record'; everyMs?: number; endsAt?: (readAt: number) => number }
  /** Power, locks, arming: an old one must never pass for the present. It is unknown once it can't be read anew, or `keptMs` after it was read. */
  | { holds: 'state'; everyMs: number; keptMs?: number };

/** Slow answers are no failures: so many rounds may pass until an answer has grown old. */
const ROUNDS = 2;

/** The moment from which an answer no longer counts. */
export function holdsUntil(holding: Holding, readAt: number, hasFailed: boolean): number {
  const { everyMs = 0 } = holding;
  const patience = hasFailed ? 0 : ROUNDS * everyMs;
  if (holding.holds === 'state') return readAt + Math.max(holding.keptMs ?? 0, patience);
  return (holding.endsAt?.(readAt) ?? Infinity) + patience;
}
