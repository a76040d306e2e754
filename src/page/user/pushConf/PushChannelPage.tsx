import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { ListRow } from '@/components/ui/ListRow';
import { Screen } from '@/components/ui/Screen';
import { Section } from '@/components/ui/Section';
import { Text } from '@/components/ui/Text';
import { TextLink } from '@/components/ui/TextLink';
import { PUSH_KINDS, type PushChannel, type PushKind } from './pushPreferences';
import { usePushChannel } from './usePushChannel';

type Props = { channel: PushChannel; title: string; alarmLabel: string; disabled?: boolean; footer?: ReactNode };

/** The four switches of one delivery channel. */
export function PushChannelPage({ channel, title, alarmLabel, disabled = false, footer }: Props) {
  const { t } = useTranslation();
  const { switches, change, reload, isFirstLoad, isLoadFailed } = usePushChannel(channel);
  const labels: Record<PushKind, string> = { 1: alarmLabel, 2: t('messagePush.system'), 7: t('messagePush.service'), 3: t('messagePush.events') };
  return (
    <Screen title={title} footer={!isFirstLoad && footer}>
      {isFirstLoad ? (
        <View role="status" aria-label={t('common.loading')} style={{ alignItems: 'center', paddingTop: 120 }}>
          <CupertinoActivityIndicator size="large" />
        </View>
      ) : (
        <>
          {isLoadFailed && (
            <View role="alert" style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
              <Text kind="label" tone="secondary" flex={1}>
                {t('common.loadFailed')}
              </Text>
              <TextLink label={t('offline.retry')} onPress={() => void reload()} />
            </View>
          )}
          <Section>
            {PUSH_KINDS.map((kind) => (
              <ListRow key={kind} title={labels[kind]} disabled={disabled} toggle={{ value: switches[kind], onChange: (value) => void change(kind, value) }} />
            ))}
          </Section>
        </>
      )}
    </Screen>
  );
}
