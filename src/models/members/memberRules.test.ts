/*
 * Checks which role a viewer gets from the member list, what that role allows towards others, and
 * which names and role texts fill the blanks.
 */
import { expect, it } from 'vitest';
import { getMemberActions, getMemberName, getRoleText, getViewerRole, type Role } from './memberRules';

/**
 * The last entry has no id but the creator's role, so a viewer whose id is null must not be
 * matched with it.
 */
const members = [{ memberId: 101, familyRoleType: '1' }, { memberId: '102', familyRoleType: 2 }, { familyRoleType: 1 }];

it.each([
  ['101', 1],
  [102, 2],
  ['999', 3],
  [null, 3],
])('gives the viewer %s the role %i', (userId, role) => {
  expect(getViewerRole(members, userId)).toBe(role);
});

it.each<[viewer: Role, creator: string, owner: string, user: string]>([
  [1, '', 'demote remove', 'promote remove'],
  [2, '', '', 'remove'],
  [3, '', '', ''],
])('lets a viewer of role %i do what the role allows', (viewer, ...allowed) => {
  // The undefined role stands for an ordinary user, matching the third expected column.
  expect([1, 2, undefined].map((familyRoleType) => getMemberActions({ familyRoleType }, viewer).join(' '))).toEqual(allowed);
});

it('names members and roles that the service left blank', () => {
  expect([{ familyMemberName: ' ', username: 'mia' }, {}].map(getMemberName)).toEqual(['mia', '-']);
  expect([{ familyRoleType: 2 }, { familyRoleType: 2, familyRoleTypeDesc: 'Owner' }].map(getRoleText)).toEqual(['户主', 'Owner']);
});
