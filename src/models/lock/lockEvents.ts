import { toStartEnd, type Zone } from '@/lib/siteTime';

/** 0 locked, 1 unlocked. */
export type DoorLockStatus = 0 | 1;

/** Nothing else is a state. */
export const parseDoorLockStatus = (value: unknown): DoorLockStatus | undefined =>
  value === 0 || value === '0' ? 0 : value === 1 || value === '1' ? 1 : undefined;

export type SmartLockEvent = {
  id: string;
  time: number;
  kind: 'open' | 'close' | 'alarm';
  /** A text of the smart home's. */
  titleKey: string;
  video?: boolean;
};

export type SmartLockEventFilter = 'all' | 'operation' | 'alarm';
export const eventFilters: readonly SmartLockEventFilter[] = ['all', 'operation', 'alarm'];

const MAX_EVENTS = 50;

/** The list with a change of the lock that the app has seen, newest first; seen twice it counts once. */
export function addLockChange(events: readonly SmartLockEvent[], status: DoorLockStatus, time: number): SmartLockEvent[] {
  const id = `control-${time}`;
  if (events.some((event) => event.id === id)) return [...events];
  const kind = status === 1 ? 'open' : 'close';
  const change: SmartLockEvent = { id, time, kind, titleKey: status === 1 ? 'smartLock.openedEvent' : 'smartLock.closedEvent' };
  return [change, ...events].sort((a, b) => b.time - a.time).slice(0, MAX_EVENTS);
}

const kinds: Record<SmartLockEventFilter, readonly SmartLockEvent['kind'][]> = {
  all: ['open', 'close', 'alarm'],
  operation: ['open', 'close'],
  alarm: ['alarm'],
};

/** What happened on one day of the site's calendar. */
export function selectLockEvents(events: readonly SmartLockEvent[], day: string, filter: SmartLockEventFilter, zone: Zone): SmartLockEvent[] {
  const { startTime, endTime } = toStartEnd('day', day, day, zone);
  return events.filter(({ time, kind }) => time >= startTime && time <= endTime && kinds[filter].includes(kind));
}
