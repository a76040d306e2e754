import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { colors } from '@/components/ui/colors';
import { Text } from '@/components/ui/Text';
import { useNavigateOnce } from '@/hooks/navigation';
import { useAction } from '@/hooks/useAction';
import { formatYmdHmsFromTs } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import { applicationId, useJoinApplications } from '@/queries/messages';
import { getAnswerText, requireSuccess, ServiceRefusal } from '@/services/answers';
import { joinFamilyApplyReview, type JoinApplicationRecord } from '@/services/api/family';
import { readAppPushMsg } from '@/services/api/messages';
import { refreshSiteList, refreshUnread } from '@/stores/session';
import { useUser } from '@/stores/useUser';
import { APPLYING, APPROVED, getSuccessfulFamilyReviewStatus, REJECTED, type ReviewStatus } from './familyReview';
import { MessageListPage } from './MessageListPage';
import { getMessageRoute, isUnread } from './messageRecord';

const FAMILY = 3;

const outcomes: Record<number, { text: string; color: string }> = {
  [APPLYING]: { text: 'messages.applying', color: colors.text },
  [APPROVED]: { text: 'messages.approved', color: colors.good },
  [REJECTED]: { text: 'messages.rejected', color: colors.bad },
};

/** The phone's own clock, as people read it in their messages. */
function getTime({ createDateStr, createDate }: JoinApplicationRecord): string {
  const instant = Number(createDate) || Date.parse(toText(createDate));
  return toText(createDateStr) || (Number.isFinite(instant) && instant > 0 ? formatYmdHmsFromTs(instant) : '');
}

/** Who wants to join the user's sites: approved or rejected right here. */
export function EventMessagesPage() {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const { user } = useUser();
  const memberId = user.userId ?? null;
  const list = useJoinApplications();
  const [reviewingId, setReviewingId] = useState<string | null>(null);
  // A site that was joined meanwhile is in the list of sites.
  useEffect(() => void refreshSiteList(), []);

  const change = (id: string, fields: Partial<JoinApplicationRecord>) =>
    list.edit((application) => (applicationId(application) === id ? { ...application, ...fields } : application));
  const markRead = async (id: string) => {
    try {
      requireSuccess(await readAppPushMsg({ msgServiceBusinessId: id, memberId }));
      change(id, { readStatus: 1 });
    } catch (error) {
      console.warn('readAppPushMsg error', error);
    }
    await refreshUnread({ force: true });
  };

  const review = useAction(
    async (application: JoinApplicationRecord, status: ReviewStatus) => {
      const id = applicationId(application);
      setReviewingId(id);
      try {
        const answer = await joinFamilyApplyReview({ memberId, containerId: application.containerId ?? '', applicationId: id, status });
        if (getSuccessfulFamilyReviewStatus(answer, status) === null) throw new ServiceRefusal(getAnswerText(answer));
      } finally {
        setReviewingId(null);
      }
    },
    {
      changes: [['family']],
      onDone: (_result, application, status) => {
        const id = applicationId(application);
        change(id, { status, readStatus: 1 });
        void markRead(id);
      },
      failureText: 'common.operationFailed',
    },
  );

  const textOf = ({ msg }: JoinApplicationRecord) => toText(msg) || t('messages.applyJoinFamily');
  function open(application: JoinApplicationRecord) {
    const id = applicationId(application);
    if (isUnread(application) && id) void markRead(id);
    const message = {
      msgServiceBusinessId: id,
      msgId: id,
      msgTitle: t('messages.events'),
      msgTime: getTime(application),
      messageBody: textOf(application),
      readStatus: 1,
    };
    navigate(getMessageRoute(message, FAMILY));
  }

  function getEnd(application: JoinApplicationRecord) {
    const status = Number(application.status);
    if (status !== APPLYING) {
      const outcome = outcomes[status];
      return outcome ? (
        <Text kind="label" color={outcome.color}>
          {t(outcome.text)}
        </Text>
      ) : undefined;
    }
    const isBusy = reviewingId === applicationId(application);
    return (
      <View style={{ gap: 6 }}>
        <Button label={t('sites.applicationsApprove')} busy={isBusy} disabled={review.isBusy} onPress={() => void review.run(application, APPROVED)} />
        <Button kind="danger" label={t('sites.applicationsReject')} disabled={review.isBusy} onPress={() => void review.run(application, REJECTED)} />
      </View>
    );
  }

  return (
    <MessageListPage
      category="family"
      title={t('messages.events')}
      msgType={FAMILY}
      list={list}
      idOf={applicationId}
      getLook={(application) => ({
        icon: 'account-group-outline',
        title: textOf(application),
        time: getTime(application),
        isUnread: isUnread(application),
        end: getEnd(application),
      })}
      onOpen={open}
    />
  );
}
