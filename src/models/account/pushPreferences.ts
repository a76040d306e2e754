import { readRecords } from '@/lib/read';
import type { PushPreference, PushPreferenceChange, PushSubPreference } from '@/services/api/pushPreferences';

export const PUSH_CHANNEL = { EMAIL: 1, MESSAGE: 2, APP: 3 } as const;
export type PushChannel = (typeof PUSH_CHANNEL)[keyof typeof PUSH_CHANNEL];

/** Alarms, system messages, service messages and family messages, in the order of their switches. */
export const PUSH_KINDS = [1, 2, 7, 3] as const;
export type PushKind = (typeof PUSH_KINDS)[number];

export const findChannel = (preferences: PushPreference[], channel: PushChannel) => preferences.find(({ pushType }) => Number(pushType) === channel) ?? null;

const findKind = (preference: PushPreference | null, kind: PushKind): PushSubPreference | undefined =>
  readRecords(preference?.pushMsgSubConfigDTOS).find(({ pushSubType }) => Number(pushSubType) === kind);

export const isKindEnabled = (preference: PushPreference | null, kind: PushKind) => Number(findKind(preference, kind)?.isEnable) === 1;

/** The request that switches one kind; its record's id is left out while the service has none. */
export function buildChange(
  preference: PushPreference | null,
  channel: PushChannel,
  kind: PushKind,
  isEnabled: boolean,
  memberId: string | number,
): PushPreferenceChange {
  const pushMsgSubConfigId = findKind(preference, kind)?.pushMsgSubConfigId;
  return { pushType: channel, pushSubType: kind, memberId, isEnable: isEnabled ? 1 : 0, ...(pushMsgSubConfigId !== undefined && { pushMsgSubConfigId }) };
}

/** The preferences once one kind has been switched. */
export function setKind(preferences: PushPreference[], channel: PushChannel, kind: PushKind, isEnabled: boolean): PushPreference[] {
  const preference = findChannel(preferences, channel) ?? { pushType: channel };
  const entry = { pushSubType: kind, ...findKind(preference, kind), isEnable: isEnabled ? 1 : 0 };
  const others = readRecords(preference.pushMsgSubConfigDTOS).filter(({ pushSubType }) => Number(pushSubType) !== kind);
  return [...preferences.filter((one) => one !== preference), { ...preference, pushMsgSubConfigDTOS: [...others, entry] }];
}
