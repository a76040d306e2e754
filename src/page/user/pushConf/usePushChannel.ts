import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { editPushMsgSubConfig, searchPushMsgConfig, type PushPreference } from '@/services/api/pushPreferences';
import { getFailureText, ServiceRefusal } from '@/services/answers';
import { showToast } from '@/stores/toast';
import { useUser } from '@/stores/useUser';
import { buildChange, findChannel, isKindEnabled, PUSH_KINDS, type PushChannel, type PushKind } from './pushPreferences';

type Switches = Record<PushKind, boolean>;

const read = (preference: PushPreference | null) => Object.fromEntries(PUSH_KINDS.map((kind) => [kind, isKindEnabled(preference, kind)])) as Switches;

/** What one channel sends; every change of a switch is saved on the spot. */
export function usePushChannel(channel: PushChannel) {
  const { t } = useTranslation();
  const { userId } = useUser().user;
  const [preference, setPreference] = useState<PushPreference | null>(null);
  const [switches, setSwitches] = useState(() => read(null));
  const [isLoading, setLoading] = useState(true);
  const [hasFailed, setFailed] = useState(false);

  const load = useCallback(async () => {
    if (!userId) return;
    setLoading(true);
    try {
      const { success, msg, data } = await searchPushMsgConfig(userId);
      if (success !== true || !data) throw new ServiceRefusal(msg);
      const found = findChannel(data, channel);
      setPreference(found);
      setSwitches(read(found));
      setFailed(false);
    } catch (error) {
      console.log('fetch push config error', error);
      setFailed(true);
    } finally {
      setLoading(false);
    }
  }, [userId, channel]);

  useFocusEffect(
    useCallback(() => {
      void load();
    }, [load]),
  );

  async function change(kind: PushKind, isEnabled: boolean) {
    if (!userId) return;
    const show = (value: boolean) => setSwitches((current) => ({ ...current, [kind]: value }));
    show(isEnabled);
    try {
      const { success, msg } = await editPushMsgSubConfig([buildChange(preference, channel, kind, isEnabled, userId)]);
      if (success !== true) throw new ServiceRefusal(msg);
      void load();
    } catch (error) {
      show(!isEnabled);
      showToast(getFailureText(error, t('common.operationFailed')), { type: 'error', duration: 2000 });
    }
  }

  const isUnknown = !preference;
  return { switches, change, reload: load, isFirstLoad: isLoading && isUnknown, isLoadFailed: hasFailed && isUnknown };
}
