import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Button } from '@/components/ui/Button';
import { Text } from '@/components/ui/Text';
import { useNavigateOnce } from '@/hooks/navigation';
import { useAction } from '@/hooks/useAction';
import { colors } from '@/lib/colors';
import { formatYmdHmsFromTs, readInstant } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import { APPLYING, APPROVED, REJECTED, type ReviewStatus } from '@/models/members/review';
import { MESSAGE_TYPE } from '@/models/messages/messageTypes';
import { applicationId, reviewApplication, useJoinApplications } from '@/queries/joinApplications';
import { markRead } from '@/queries/messages';
import type { JoinApplicationRecord } from '@/services/api/family';
import { refreshSiteList } from '@/stores/session';
import { MessageListPage } from './MessageListPage';
import { getMessageRoute, isUnread } from './messageRecord';

const outcomes: Record<number, { text: string; color: string }> = {
  [APPLYING]: { text: 'messages.applying', color: colors.text },
  [APPROVED]: { text: 'messages.approved', color: colors.good },
  [REJECTED]: { text: 'messages.rejected', color: colors.bad },
};

const TO_THE_MINUTE = 'YYYY-MM-DD HH:mm'.length;

/** The phone's own clock, as people read it in their messages. */
function getTime({ createDateStr, createDate }: JoinApplicationRecord, length?: number): string {
  const instant = readInstant(createDate);
  return toText(createDateStr) || (instant > 0 ? formatYmdHmsFromTs(instant).slice(0, length) : '');
}

/** Who wants to join the user's sites: approved or rejected right here. */
export function EventMessagesPage() {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const list = useJoinApplications();
  const [reviewingId, setReviewingId] = useState<string | null>(null);
  /** A list that was read before the review must not ask for it again. */
  const [reviewedIds, setReviewedIds] = useState<readonly string[]>([]);
  const [lastOutcome, setLastOutcome] = useState<ReviewStatus | null>(null);
  // A site that was joined meanwhile is in the list of sites.
  useFocusEffect(useCallback(() => void refreshSiteList(), []));

  const read = (id: string) => void markRead(id).catch((error: unknown) => console.warn('readAppPushMsg error', error));
  const review = useAction(reviewApplication, {
    onDone: (status, id) => {
      read(id);
      // An answer that neither refuses nor confirms: the list knows what has become of it.
      if (status === null) return;
      setReviewedIds((ids) => [...ids, id]);
      setLastOutcome(status);
    },
    failureText: 'messages.reviewFailed',
  });
  function decide(application: JoinApplicationRecord, isApproved: boolean) {
    const id = applicationId(application);
    setReviewingId(id);
    void review.run(id, toText(application.containerId), isApproved);
  }

  const textOf = ({ msg }: JoinApplicationRecord) => toText(msg) || t('messages.applyJoinFamily');
  function open(application: JoinApplicationRecord) {
    const id = applicationId(application);
    if (isUnread(application) && id) read(id);
    const message = {
      msgServiceBusinessId: id,
      msgId: id,
      msgTitle: t('messages.events'),
      msgTime: getTime(application),
      messageBody: textOf(application),
      readStatus: 1,
    };
    navigate(getMessageRoute(message, MESSAGE_TYPE.family));
  }

  const isPending = (application: JoinApplicationRecord) => Number(application.status) === APPLYING && !reviewedIds.includes(applicationId(application));
  function getOutcome({ status }: JoinApplicationRecord) {
    const outcome = outcomes[Number(status)];
    return outcome && <Text kind="label" color={outcome.color} children={t(outcome.text)} />;
  }
  const getChoice = (application: JoinApplicationRecord) => (
    <>
      <Button
        label={t('sites.applicationsApprove')}
        busy={review.isBusy && reviewingId === applicationId(application)}
        disabled={review.isBusy}
        onPress={() => decide(application, true)}
      />
      <Button kind="danger" label={t('sites.applicationsReject')} disabled={review.isBusy} onPress={() => decide(application, false)} />
    </>
  );

  return (
    <MessageListPage
      category="family"
      title={t('messages.events')}
      list={list}
      idOf={applicationId}
      getLook={(application) => ({
        icon: 'account-group-outline',
        title: textOf(application),
        time: getTime(application, TO_THE_MINUTE),
        isUnread: isUnread(application),
        ...(isPending(application) ? { choice: getChoice(application) } : { outcome: getOutcome(application) }),
      })}
      endText={lastOutcome ? t(outcomes[lastOutcome]!.text) : undefined}
      onOpen={open}
    />
  );
}
