/**
 * Scripts that the app runs in hosted pages. They are texts: the phone's engine keeps no source of functions.
 * Whatever a script carries goes through `toScriptValue`.
 */

/** JSON that can neither close a surrounding markup block nor break a line in older engines. */
export function toScriptValue(value: unknown): string {
  return JSON.stringify(value)
    .replace(/</g, '\\u003c')
    .replace(/\u2028/g, '\\u2028')
    .replace(/\u2029/g, '\\u2029');
}
