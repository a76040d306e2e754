import { readRecords } from '@/lib/read';
import { buildChange, setKind, type PushChannel, type PushKind } from '@/models/account/pushPreferences';
import { requireAccepted, ServiceRefusal } from '@/services/answers';
import { editPushMsgSubConfig, searchPushMsgConfig, type PushPreference } from '@/services/api/pushPreferences';
import { useAuthStore } from '@/stores/auth';
import { putAnswer } from './changes';
import { command } from './command';
import { useLiveQuery, type Answer } from './useLiveQuery';

const key = ['pushPreferences'];

const preferencesOf = (userId: string | number): Answer<PushPreference[]> => ({
  key,
  async read() {
    const preferences = requireAccepted(await searchPushMsgConfig(userId));
    if (!Array.isArray(preferences)) throw new ServiceRefusal();
    return readRecords(preferences);
  },
  holds: 'record',
  everyVisit: true,
  enabled: userId !== '',
});

const getUserId = () => useAuthStore.getState().user.userId ?? '';

/** What the service sends the user, and over which channel. */
export const usePushPreferences = () => useLiveQuery(preferencesOf(useAuthStore((state) => state.user.userId) ?? ''));

export const switchPush = command({
  send: async (preference: PushPreference | null, channel: PushChannel, kind: PushKind, isEnabled: boolean) =>
    void requireAccepted(await editPushMsgSubConfig([buildChange(preference, channel, kind, isEnabled, getUserId())])),
  shows: (_result, _preference, channel, kind, isEnabled) =>
    putAnswer<PushPreference[]>(preferencesOf(getUserId()), (preferences) => setKind(preferences, channel, kind, isEnabled)),
  // A kind that is set for the first time gets an id.
  changes: () => [key],
});
