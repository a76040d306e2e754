import type { DoorLockStatus } from '@/models/lock/lockEvents';
import { protectionColors } from '@/models/security/alarmColors';

/** The clip that stands for the lock's camera until it has one. */
export const SMART_LOCK_VIDEO = require('../../../assets/videos/smart-lock-demo.mp4') as number;

export const getStatusLook = (status: DoorLockStatus | undefined) =>
  status === undefined
    ? { textKey: null, color: protectionColors.unknown }
    : status === 0
      ? { textKey: 'smartLock.locked', color: protectionColors.safe }
      : { textKey: 'smartLock.unlocked', color: protectionColors.warning };
