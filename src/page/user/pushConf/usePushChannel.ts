import { useState } from 'react';
import { useAction } from '@/hooks/useAction';
import { readRecords } from '@/lib/read';
import { useLiveQuery } from '@/queries/useLiveQuery';
import { editPushMsgSubConfig, searchPushMsgConfig } from '@/services/api/pushPreferences';
import { requireAccepted, ServiceRefusal } from '@/services/answers';
import { useUser } from '@/stores/useUser';
import { buildChange, findChannel, isKindEnabled, type PushChannel, type PushKind } from './pushPreferences';

/** What the service sends the user, and over which channel. */
function usePushPreferences() {
  const userId = useUser().user.userId ?? '';
  const query = useLiveQuery({
    key: ['pushPreferences'],
    async read() {
      const answer = await searchPushMsgConfig(userId);
      const preferences = requireAccepted(answer);
      if (!Array.isArray(preferences)) throw new ServiceRefusal();
      return readRecords(preferences);
    },
    everyVisit: true,
    enabled: userId !== '',
  });
  return { ...query, userId };
}

/** The switches of one channel, and what is needed to turn them. */
export function usePushChannel(channel: PushChannel) {
  const { data, state, refresh, readAt, userId } = usePushPreferences();
  return { preference: data ? findChannel(data, channel) : null, state, refresh, readAt, userId };
}

type Switch = { channel: PushChannel; kind: PushKind } & Pick<ReturnType<typeof usePushChannel>, 'preference' | 'refresh' | 'readAt' | 'userId'>;

/** One switch: it shows the user's choice while it is being saved, and then what the service has stored. */
export function usePushSwitch({ channel, kind, preference, refresh, readAt, userId }: Switch) {
  const [chosen, setChosen] = useState(false);
  /** It counts until the service tells it itself: the read after it may fail. */
  const [saved, setSaved] = useState({ isEnabled: false, at: 0 });
  const { run, isBusy } = useAction(
    async (isEnabled: boolean) => {
      setChosen(isEnabled);
      requireAccepted(await editPushMsgSubConfig([buildChange(preference, channel, kind, isEnabled, userId)]));
      setSaved({ isEnabled, at: Date.now() });
      await refresh();
    },
    { failureText: 'common.operationFailed' },
  );
  const stored = saved.at > readAt ? saved.isEnabled : isKindEnabled(preference, kind);
  return { value: isBusy ? chosen : stored, change: (isEnabled: boolean) => void run(isEnabled), isBusy };
}
