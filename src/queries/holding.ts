/** How long an answer counts. */
export type Holding =
  /** Names, lists, histories, settings: they stay until there is a newer answer. What is told of a present day, month or year `endsAt` its end: after that it is unknown unless it can be read anew. */
  | { holds: 'record'; everyMs?: number; endsAt?: (readAt: number) => number }
  /** Power, locks, arming: an old one must never pass for the present. It is unknown once it can't be read anew, or `keptMs` after it was read. */
  | { holds: 'state'; everyMs: number; keptMs?: number };

/** Slow answers are no failures: so many rounds may pass until a state has grown old. */
const ROUNDS = 2;

/** The moment from which an answer no longer counts. */
export function holdsUntil(holding: Holding, readAt: number, hasFailed: boolean): number {
  if (holding.holds !== 'state') return (hasFailed && holding.endsAt?.(readAt)) || Infinity;
  const { everyMs, keptMs = 0 } = holding;
  return readAt + (hasFailed ? keptMs : Math.max(keptMs, ROUNDS * everyMs));
}
