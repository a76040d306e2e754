import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { ActionSheet } from '@/components/ui/ActionSheet';
import { Empty } from '@/components/ui/Empty';
import { LoadState } from '@/components/ui/LoadState';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { useAction } from '@/hooks/useAction';
import { readRecords } from '@/lib/read';
import { getRouteSiteId } from '@/lib/routeParams';
import { getMemberActions, getViewerRole, ROLE, type MemberAction } from '@/models/members/memberRules';
import { removeMember, setMemberRole, useSiteDetail } from '@/queries/siteMembers';
import type { SiteMember } from '@/services/api/family';
import { hideNavMask, showAlert, showNavMask } from '@/stores/events';
import { useSelectedSiteId } from '@/stores/site';
import { useUser } from '@/stores/useUser';
import { MemberRow } from './MemberRow';
import { SiteOwnerCard } from './SiteOwnerCard';

export function FamilyDetailPage() {
  const selected = useSelectedSiteId();
  const siteId = getRouteSiteId(useLocalSearchParams()) || selected;
  return <SiteMembers key={siteId} siteId={siteId} />;
}

const successTexts: Record<MemberAction, string> = {
  promote: 'common.setAsOwnerSuccess',
  demote: 'common.editSuccess',
  remove: 'sites.removeSuccess',
};

/** Who belongs to the site, and who may do what there. */
function SiteMembers({ siteId }: { siteId: string }) {
  const { t } = useTranslation();
  const { user } = useUser();
  const detail = useSiteDetail(siteId);
  const members = readRecords(detail.data?.familyMemberInfoDTOS) as SiteMember[];
  const [openedId, setOpenedId] = useState<string | null>(null);
  const [leaving, setLeaving] = useState<SiteMember | null>(null);
  const viewer = getViewerRole(members, user.userId);

  const change = useAction(
    async (member: SiteMember, action: MemberAction) => {
      showNavMask({ backgroundColor: 'rgba(0,0,0,0.4)' });
      const changed = action === 'remove' ? removeMember(siteId, member) : setMemberRole(siteId, member, action === 'promote' ? ROLE.OWNER : ROLE.USER);
      await changed.finally(hideNavMask);
    },
    {
      idOf: ({ familyMemberId }, action) => `${familyMemberId} ${action}`,
      onDone: (_result, _member, action) => showAlert(t(successTexts[action])),
      failureText: `${t('home.visitorManage')}: ${t('common.operationFailed')}`,
      onFailure: (text) => showAlert(text),
    },
  );

  function remove(member: SiteMember) {
    setLeaving(null);
    void change.run(member, 'remove');
  }

  return (
    <Screen title={t('home.visitorManage')} {...detail.pull}>
      <LoadState of={detail} emptyText={t('common.noData')} failureText={t('common.noData')}>
        {detail.data && <SiteOwnerCard site={detail.data} />}
        <Text role="heading" aria-level={2} strong>
          {t('sites.membersTitle')}
        </Text>
        {members.length === 0 && <Empty text={t('sites.noMembers')} />}
        <View style={{ gap: 12 }}>
          {members.map((member, index) => (
            <MemberRow
              key={member.familyMemberId ?? index}
              rowId={String(member.familyMemberId ?? index)}
              member={member}
              openedId={openedId}
              setOpenedId={setOpenedId}
              actions={getMemberActions(member, viewer)}
              onAction={(action) => (action === 'remove' ? setLeaving(member) : void change.run(member, action))}
            />
          ))}
        </View>
      </LoadState>
      <ActionSheet
        open={leaving !== null}
        onClose={() => setLeaving(null)}
        actions={[{ label: t('sites.confirmRemoval'), danger: true, onPress: () => leaving && remove(leaving) }]}
      />
    </Screen>
  );
}
