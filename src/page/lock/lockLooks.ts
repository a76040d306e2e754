import type { DoorLockStatus } from '@/models/lock/lockEvents';

export const GOOD = '#19D7A1';
export const WARNING = '#FFAA2B';
const UNKNOWN = '#8F99A3';

/** The clip that stands for the lock's camera until it has one. */
export const SMART_LOCK_VIDEO = require('../../../assets/videos/smart-lock-demo.mp4') as number;

export const getStatusLook = (status: DoorLockStatus | undefined) =>
  status === undefined
    ? { textKey: null, color: UNKNOWN }
    : status === 0
      ? { textKey: 'smartLock.locked', color: GOOD }
      : { textKey: 'smartLock.unlocked', color: WARNING };
