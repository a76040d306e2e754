import type { SmartLockEvent } from './lockEvents';

// What the service doesn't tell of a lock yet. Its readings and records take this file's place.

export const SMART_LOCK_DEMO = { batteryPercent: 76, wifiConnected: true, bluetoothConnected: true } as const;

const MINUTE = 60_000;

/** Newest first. */
export const createSmartLockDemoEvents = (now = Date.now()): SmartLockEvent[] => [
  { id: 'demo-alarm', time: now - 20 * MINUTE, kind: 'alarm', titleKey: 'smartLock.fingerprintAlarm', video: true },
  { id: 'demo-close', time: now - 80 * MINUTE, kind: 'close', titleKey: 'smartLock.closedEvent' },
  { id: 'demo-open', time: now - 82 * MINUTE, kind: 'open', titleKey: 'smartLock.openedEvent' },
  { id: 'demo-door-alarm', time: now - 26 * 60 * MINUTE, kind: 'alarm', titleKey: 'smartLock.doorAlarm' },
  { id: 'demo-earlier-close', time: now - 27 * 60 * MINUTE, kind: 'close', titleKey: 'smartLock.closedEvent' },
];
