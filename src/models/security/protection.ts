/*
 * Turns the status words that the home service sends into a fixed set of states with a count of
 * alarms. The key of a system also builds the names of the fields that are read for it: video
 * leads to videoStatus and videoAlarmCount.
 */
import { toNumber, toText } from '@/lib/text';
import type { HomeSecurityStatus } from '@/services/api/home';

export type ProtectionState = 'noDevice' | 'normal' | 'alarm' | 'offline' | 'unknown';

/**
 * Keys are lower case because the word is lowercased before the lookup; a word not listed here
 * becomes unknown.
 */
const states: Record<string, ProtectionState> = { nodevice: 'noDevice', normal: 'normal', alarm: 'alarm', offline: 'offline' };

export const PROTECTIONS = [
  { key: 'video', title: 'home.protection.video', icon: 'cctv', route: '/page/security/video' },
  { key: 'fire', title: 'home.protection.fire', icon: 'fire', route: '/page/security/fire' },
  { key: 'entrance', title: 'home.protection.entrance', icon: 'door', route: '/page/security/access' },
  { key: 'electrical', title: 'home.protection.electrical', icon: 'power-plug-outline', route: '/page/security/electrical' },
] as const;

export type Protection = (typeof PROTECTIONS)[number];

/** What the service says of one protection system; silence is not safety. */
export function getProtection(status: HomeSecurityStatus | null | undefined, key: Protection['key']): { state: ProtectionState; alarms: number } {
  return {
    state: states[toText(status?.[`${key}Status`]).toLowerCase()] ?? 'unknown',
    alarms: toNumber(status?.[`${key}AlarmCount`]),
  };
}
