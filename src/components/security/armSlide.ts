export const KNOB_SIZE = 62;

/** Between the knob and the track's ends. */
export const KNOB_INSET = 5;

const COMMIT_SHARE = 0.72;

/** How far the knob can move; 0 until the track is measured. */
export const getTravel = (trackWidth: number) => Math.max(0, trackWidth - KNOB_SIZE - 2 * KNOB_INSET);

/** Where the knob is while the finger is `distance` away from where it took it. */
export function getDragOffset(isArmed: boolean, distance: number, travel: number): number {
  'worklet';
  return Math.min(travel, Math.max(0, (isArmed ? travel : 0) + distance));
}

/** Whether a release there means it: far enough towards the other end. */
export function isCommitted(isArmed: boolean, distance: number, travel: number): boolean {
  'worklet';
  return travel > 0 && (isArmed ? -distance : distance) >= COMMIT_SHARE * travel;
}

export type ArmAction = 'arm' | 'disarm';

/** The end at which the knob rests: where an action has brought it, else that of the state. */
export function getRestOffset(isArmed: boolean, held: ArmAction | null, travel: number): number {
  return (held ? held === 'arm' : isArmed) ? travel : 0;
}
