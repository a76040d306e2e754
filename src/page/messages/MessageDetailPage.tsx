import { useLocalSearchParams } from 'expo-router';
import { useEffect, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { LoadState } from '@/components/ui/LoadState';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { isRecord, parseJson } from '@/lib/read';
import { firstParam, type RouteParams } from '@/lib/routeParams';
import { toText } from '@/lib/text';
import { showMessageRead, useMessage } from '@/queries/messages';
import { requireSuccess } from '@/services/answers';
import { readAppPushMsg, type MessageRecord } from '@/services/api/messages';
import { refreshUnread } from '@/stores/session';
import { useUser } from '@/stores/useUser';
import { getDetailTitle, isUnread } from './messageRecord';

function readMessage(text: string): MessageRecord | null {
  const message = parseJson(text);
  return isRecord(message) ? message : null;
}

/** One message, read by being shown. */
export function MessageDetailPage() {
  const { t } = useTranslation();
  const params: RouteParams = useLocalSearchParams();
  const [id, type, data] = [params.id, params.type, params.data].map(firstParam) as [string, string, string];
  const { user, siteTimezone } = useUser();
  // A list hands its message over; a notification tells only which one it is.
  const given = useMemo(() => readMessage(data), [data]);
  const isAsked = !data && id.trim() !== '' && type !== '';
  const found = useMessage(type, id, siteTimezone, isAsked);
  const message = given ?? found.data;
  const memberId = user.userId ?? '';

  const unreadId = message && isUnread(message) ? toText(message.msgServiceBusinessId) : '';
  useEffect(() => {
    if (!unreadId) return;
    readAppPushMsg({ msgServiceBusinessId: unreadId, memberId })
      .then((answer) => {
        void refreshUnread({ force: true });
        requireSuccess(answer);
        showMessageRead(unreadId);
      })
      .catch((error: unknown) => console.warn('readAppPushMsg error', error));
  }, [unreadId, memberId]);

  return (
    <Screen title={t(getDetailTitle(type))}>
      <LoadState
        state={message ? 'ready' : isAsked && found.state !== 'ready' ? found.state : 'empty'}
        onRetry={() => void found.refresh()}
        emptyText={t('messages.notFound')}
      >
        <Text role="heading" aria-level={2} kind="title">
          {toText(message?.msgTitle)}
        </Text>
        <Text kind="label" tone="secondary" figures>
          {toText(message?.msgTime)}
        </Text>
        <Text lineHeight={26} selectable>
          {toText(message?.messageBody)}
        </Text>
      </LoadState>
    </Screen>
  );
}
