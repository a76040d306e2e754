/** When the journeys take place: in the middle of a month, of a week and of a day, whatever day it is. */
const MOMENT = process.env.JOURNEYS_AT || '2026-10-14T11:30+11:00';

/** Moves the clock by so many milliseconds. Pages and phones run this text as well. */
export function moveClock(ahead: number) {
  const Real = Date;
  globalThis.Date = class extends Real {
    constructor(...given: [number]) {
      super(...(given.length > 0 ? given : ([Real.now() + ahead] as const)));
    }
    static override now() {
      return Real.now() + ahead;
    }
  } as DateConstructor;
}

/** How far the journeys' clock is ahead of the machine's. */
export const ahead = Date.parse(MOMENT) - Date.now();
if (Number.isNaN(ahead)) throw new Error(`JOURNEYS_AT is no moment such as 2027-01-01T00:20+11:00: ${MOMENT}`);
moveClock(ahead);
