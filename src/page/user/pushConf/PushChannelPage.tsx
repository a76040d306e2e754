/*
 * Draws the push switches of whichever channel the caller names. The page reads the preferences
 * once, picks out the record of that channel and hands it to a row for each kind. A row saves
 * through switchPush and is locked during its own save, while the other rows stay usable.
 */
import { useState, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ListRow } from '@/components/ui/ListRow';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { LoadState } from '@/components/ui/LoadState';
import { Screen } from '@/components/ui/Screen';
import { Section } from '@/components/ui/Section';
import { useAction } from '@/hooks/useAction';
import { findChannel, isKindEnabled, PUSH_KINDS, type PushChannel, type PushKind } from '@/models/account/pushPreferences';
import { switchPush, usePushPreferences } from '@/queries/pushPreferences';
import type { PushPreference } from '@/services/api/pushPreferences';

type Props = { channel: PushChannel; title: string; alarmLabel: string; disabled?: boolean; footer?: ReactNode };

type RowProps = { preference: PushPreference | null; channel: PushChannel; kind: PushKind; title: string; disabled: boolean };

/** One switch: it shows the user's choice while it is being saved. */
function PushRow({ preference, channel, kind, title, disabled }: RowProps) {
  const { t } = useTranslation();
  // Counts only while a save is busy, so its initial false never reaches the screen.
  const [chosen, setChosen] = useState(false);
  const { run, isBusy } = useAction((isEnabled: boolean) => switchPush(preference, channel, kind, isEnabled), {
    failureText: `${title}: ${t('common.operationFailed')}`,
  });
  const onChange = (isEnabled: boolean) => {
    // Set before the save starts, so that the switch doesn't jump back to the old value while
    // busy.
    setChosen(isEnabled);
    void run(isEnabled);
  };
  // Once the save ends, the value comes from the preference again, so a refused change falls back
  // to what is stored there.
  return <ListRow title={title} disabled={disabled || isBusy} toggle={{ value: isBusy ? chosen : isKindEnabled(preference, kind), onChange }} />;
}

/** The four switches of one delivery channel. */
export function PushChannelPage({ channel, title, alarmLabel, disabled = false, footer }: Props) {
  const { t } = useTranslation();
  const preferences = usePushPreferences();
  // Keyed by kind; the order on the page comes from PUSH_KINDS, not from here.
  const labels: Record<PushKind, string> = { 1: alarmLabel, 2: t('messagePush.system'), 7: t('messagePush.service'), 3: t('messagePush.events') };
  return (
    <Screen title={title} footer={preferences.state !== 'loading' && footer}>
      <LoadState of={preferences}>
        <LoadFailedNotice of={preferences} />
        <Section>
          {PUSH_KINDS.map((kind) => (
            <PushRow
              key={kind}
              preference={findChannel(preferences.data ?? [], channel)}
              channel={channel}
              kind={kind}
              title={labels[kind]}
              disabled={disabled}
            />
          ))}
        </Section>
      </LoadState>
    </Screen>
  );
}
