/** A new value, or a function that derives it from the current one. */
export type Update<T> = T | ((current: T) => T);

export function resolveUpdate<T>(update: Update<T>, current: T): T {
  return typeof update === 'function' ? (update as (current: T) => T)(current) : update;
}
