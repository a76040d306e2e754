import i18n from '@/i18n';
import { firstText, isRecord, readRecords } from '@/lib/read';
import { buildSiteJoinCode } from '@/models/members/joinCode';
import { getRole, ROLE, type Role } from '@/models/members/memberRules';
import { requireDeletion, requireRecord, requireSuccess, ServiceRefusal } from '@/services/answers';
import { getGenerateQrCodeInfo, managerFamilyMember, searchFamilyDetail, type SiteDetail, type SiteMember } from '@/services/api/family';
import { useAuthStore } from '@/stores/auth';
import { putAnswer } from './changes';
import { command } from './command';
import { useLiveQuery, type Answer } from './useLiveQuery';

export const siteDetailsKey = ['siteDetail'];
const siteDetailKey = (siteId: string) => [...siteDetailsKey, siteId];

export const siteDetailOf = (siteId: string): Answer<SiteDetail> => ({
  key: siteDetailKey(siteId),
  async read() {
    const detail = requireRecord(await searchFamilyDetail(siteId));
    // Every site has a name and a creator; one without anything was not read.
    if (!isRecord(detail) || Object.keys(detail).length === 0) throw new ServiceRefusal();
    return detail;
  },
  holds: 'record',
  everyVisit: true,
  enabled: siteId !== '',
});

/** A site's profile with its members. */
export const useSiteDetail = (siteId: string) => useLiveQuery(siteDetailOf(siteId));

/** The text of the code by which others ask to join a site. The service decides how long one lasts, so each visit asks for a new one. */
export const useJoinCode = (siteId: string, siteName: string) =>
  useLiveQuery({
    key: ['joinCode', siteId, siteName],
    async read() {
      const code = buildSiteJoinCode(requireSuccess(await getGenerateQrCodeInfo(siteId)), siteId, siteName);
      if (!code) throw new ServiceRefusal();
      return code;
    },
    holds: 'record',
    everyVisit: true,
    enabled: siteId !== '',
  });

const ownId = () => useAuthStore.getState().user.userId ?? '';

function editMembers(siteId: string, edit: (members: SiteMember[]) => SiteMember[]) {
  putAnswer<SiteDetail>(siteDetailOf(siteId), (detail) => ({ ...detail, familyMemberInfoDTOS: edit(readRecords(detail.familyMemberInfoDTOS)) }));
}

export const setMemberRole = command({
  async send(siteId: string, { familyMemberId = '', ...member }: SiteMember, role: Role) {
    const containerId = firstText(member.containerId, member.homeId, member.siteId, siteId);
    requireSuccess(await managerFamilyMember({ memberId: ownId(), familyMemberId, containerId, familyRoleType: role }));
  },
  shows: (_result, siteId, { familyMemberId }, role) =>
    editMembers(siteId, (members) => {
      // The service names the roles; for the first of its role the app does, until the list is read again.
      const named = members.find((member) => getRole(member) === role);
      const familyRoleTypeDesc = named?.familyRoleTypeDesc ?? i18n.t(role === ROLE.OWNER ? 'staff.owner' : 'staff.user');
      return members.map((member) => (member.familyMemberId === familyMemberId ? { ...member, familyRoleType: role, familyRoleTypeDesc } : member));
    }),
  changes: (siteId) => [siteDetailKey(siteId)],
});

export const removeMember = command({
  async send(siteId: string, { familyMemberId = '', familyRoleType = ROLE.USER }: SiteMember) {
    requireDeletion(await managerFamilyMember({ memberId: ownId(), familyMemberId, containerId: siteId, familyRoleType, flag: 0 }));
  },
  shows: (_result, siteId, { familyMemberId }) => editMembers(siteId, (members) => members.filter((member) => member.familyMemberId !== familyMemberId)),
  // Somebody else may have removed them before.
  changes: (siteId) => [siteDetailKey(siteId)],
});
