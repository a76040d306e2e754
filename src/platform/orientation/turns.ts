let lastTurn: Promise<unknown> = Promise.resolve();

/** Turns of the screen run one at a time, whoever asks for them; a failed one holds up nobody. */
export function inTurn<T>(turn: () => Promise<T>): Promise<T> {
  const run = lastTurn.then(turn);
  lastTurn = run.catch(() => {});
  return run;
}
