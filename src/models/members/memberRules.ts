/*
 * Decides what members of a site are called and what the viewer may do with them. The service's
 * role values pass through getRole first, so the viewer's rights and the member's standing rest on
 * the same reading.
 */
import { firstText } from '@/lib/read';
import { toText } from '@/lib/text';
import type { SiteMember } from '@/services/api/family';

export const ROLE = { CREATOR: 1, OWNER: 2, USER: 3 } as const;
export type Role = (typeof ROLE)[keyof typeof ROLE];

export type MemberAction = 'promote' | 'demote' | 'remove';

const roleTexts: Record<Role, string> = { [ROLE.CREATOR]: '创建者', [ROLE.OWNER]: '户主', [ROLE.USER]: '用户' };

/**
 * Texts count as numbers, so '1' is the creator. A missing or unknown value falls to USER, the
 * role with the fewest rights.
 */
export function getRole({ familyRoleType }: SiteMember): Role {
  const role = Number(familyRoleType);
  return role === ROLE.CREATOR || role === ROLE.OWNER ? role : ROLE.USER;
}

export const getRoleText = (member: SiteMember) => toText(member.familyRoleTypeDesc) || roleTexts[getRole(member)];

export const getMemberName = ({ familyMemberName, memberName, username, nickName, name }: SiteMember) =>
  firstText(familyMemberName, memberName, username, nickName, name) || '-';

/** The signed-in user's own role; somebody who is not listed may change nothing. */
export function getViewerRole(members: SiteMember[], userId: unknown): Role {
  // An empty id must end the search here, or it would equal the empty text of a member without an
  // id and take over that member's role.
  const own = toText(userId);
  const viewer = own && members.find(({ memberId }) => toText(memberId) === own);
  return viewer ? getRole(viewer) : ROLE.USER;
}

/** What the viewer may do with a member, in the order of the buttons. */
export function getMemberActions(member: SiteMember, viewer: Role): MemberAction[] {
  const role = getRole(member);
  const isCreator = viewer === ROLE.CREATOR;
  // The creator can't be changed by anybody, the creator included. Past this line the viewer is
  // the creator or an owner, which the two returns below rely on.
  if (role === ROLE.CREATOR || viewer === ROLE.USER) return [];
  if (role === ROLE.OWNER) return isCreator ? ['demote', 'remove'] : [];
  return isCreator ? ['promote', 'remove'] : ['remove'];
}
