import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { ListRow } from '@/components/ui/ListRow';
import { LoadState } from '@/components/ui/LoadState';
import { Screen } from '@/components/ui/Screen';
import { Section } from '@/components/ui/Section';
import { PUSH_KINDS, type PushChannel, type PushKind } from './pushPreferences';
import { usePushChannel, usePushSwitch } from './usePushChannel';

type Props = { channel: PushChannel; title: string; alarmLabel: string; disabled?: boolean; footer?: ReactNode };

type RowProps = Parameters<typeof usePushSwitch>[0] & { title: string; disabled: boolean };

function PushRow({ title, disabled, ...push }: RowProps) {
  const { value, change, isBusy } = usePushSwitch(push);
  return <ListRow title={title} disabled={disabled || isBusy} toggle={{ value, onChange: change }} />;
}

/** The four switches of one delivery channel. */
export function PushChannelPage({ channel, title, alarmLabel, disabled = false, footer }: Props) {
  const { t } = useTranslation();
  const { state, ...push } = usePushChannel(channel);
  const labels: Record<PushKind, string> = { 1: alarmLabel, 2: t('messagePush.system'), 7: t('messagePush.service'), 3: t('messagePush.events') };
  return (
    <Screen title={title} footer={state !== 'loading' && footer}>
      <LoadState state={state} onRetry={() => void push.refresh()}>
        <Section>
          {PUSH_KINDS.map((kind) => (
            <PushRow key={kind} {...push} channel={channel} kind={kind} title={labels[kind]} disabled={disabled} />
          ))}
        </Section>
      </LoadState>
    </Screen>
  );
}
