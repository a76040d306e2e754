import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { ActionSheet } from '@/components/ui/ActionSheet';
import { Empty } from '@/components/ui/Empty';
import { LoadState } from '@/components/ui/LoadState';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { firstText } from '@/lib/read';
import { getRouteSiteId } from '@/lib/routeParams';
import { getFailureText, requireSuccess } from '@/services/answers';
import { managerFamilyMember, type MemberChange, type SiteMember } from '@/services/api/family';
import { hideNavMask, showAlert, showNavMask } from '@/stores/events';
import { useUser } from '@/stores/useUser';
import { MemberRow } from './MemberRow';
import { getMemberActions, getViewerRole, ROLE, type MemberAction } from './memberRules';
import { SiteCard } from './SiteCard';
import { useSiteMembers } from './useSiteMembers';

export function FamilyDetailPage() {
  const { site } = useUser();
  const siteId = getRouteSiteId(useLocalSearchParams()) || firstText(site?.containerId);
  return <SiteMembers key={siteId} siteId={siteId} />;
}

/** Who belongs to the site, and who may do what there. */
function SiteMembers({ siteId }: { siteId: string }) {
  const { t, i18n } = useTranslation();
  const { user } = useUser();
  const { detail, members, failure, retry, refresh, forget } = useSiteMembers(siteId);
  const [isRefreshing, setRefreshing] = useState(false);
  const [openedId, setOpenedId] = useState<string | null>(null);
  const [leaving, setLeaving] = useState<SiteMember | null>(null);
  const viewer = getViewerRole(members, user.userId);

  const refreshQuietly = () => refresh().catch((error: unknown) => console.warn('searchFamilyDetail error', error));

  async function pull() {
    setRefreshing(true);
    await refreshQuietly();
    setRefreshing(false);
  }

  async function runManager(change: Omit<MemberChange, 'memberId'>, success: string, onSuccess?: () => void) {
    showNavMask({ backgroundColor: 'rgba(0,0,0,0.4)' });
    try {
      requireSuccess(await managerFamilyMember({ ...change, memberId: user.userId ?? '' }));
    } catch (error) {
      showAlert(getFailureText(error, t('common.operationFailed')));
      return;
    } finally {
      hideNavMask();
    }
    showAlert(t(success));
    onSuccess?.();
    await refreshQuietly();
  }

  function setRole(member: SiteMember, familyRoleType: number, success: string) {
    const containerId = firstText(member.containerId, member.homeId, member.siteId, siteId);
    void runManager({ familyRoleType, familyMemberId: member.familyMemberId ?? '', containerId }, success);
  }

  function remove(member: SiteMember) {
    setLeaving(null);
    const change = { containerId: siteId, familyMemberId: member.familyMemberId ?? '', flag: 0, familyRoleType: member.familyRoleType ?? ROLE.USER } as const;
    void runManager(change, 'sites.removeSuccess', () => forget(member));
  }

  const act = (member: SiteMember) => (action: MemberAction) => {
    if (action === 'promote') setRole(member, ROLE.OWNER, 'common.setAsOwnerSuccess');
    else if (action === 'demote') setRole(member, ROLE.USER, 'common.editSuccess');
    else setLeaving(member);
  };

  const confirmRemoval = [t('common.confirm'), t('common.delete')].join(i18n.language.startsWith('zh') ? '' : ' ');
  return (
    <Screen title={t('home.visitorManage')} onRefresh={() => void pull()} refreshing={isRefreshing}>
      <LoadState state={failure !== null ? 'failed' : detail ? 'ready' : 'loading'} failure={failure ?? undefined} onRetry={siteId ? retry : undefined}>
        {detail && <SiteCard site={detail} />}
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
              onAction={act(member)}
            />
          ))}
        </View>
      </LoadState>
      <ActionSheet
        open={leaving !== null}
        onClose={() => setLeaving(null)}
        actions={[{ label: confirmRemoval, danger: true, onPress: () => leaving && remove(leaving) }]}
      />
    </Screen>
  );
}
