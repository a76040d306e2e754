import type { PagedData } from '../request';
import { get, inPath, post as postTo, quon, type Id } from './calls';

export type SiteMember = {
  /** The membership; `memberId` is the user. */
  familyMemberId?: Id;
  memberId?: Id;
  familyMemberName?: string;
  memberName?: string;
  username?: string;
  nickName?: string;
  name?: string;
  /** 1 creator, 2 owner, 3 user. */
  familyRoleType?: Id;
  familyRoleTypeDesc?: string;
  containerId?: Id;
  homeId?: Id;
  siteId?: Id;
};

export type SiteDetail = {
  familyName?: string;
  ownerName?: string;
  familyAddress?: string;
  familyMemberInfoDTOS?: SiteMember[] | null;
  [field: string]: unknown;
};

export type FamilyInfo = { containerId?: Id; containerName?: string; familyName?: string; [field: string]: unknown };

export type FamilyJoinApplication = { containerId: Id; qrCodeGenerateTimeStamp?: Id; memberId: Id | null; memberName: string | null; validCode: string };

export type JoinApplicationRecord = {
  applicationId?: Id;
  containerId?: Id;
  status?: Id;
  readStatus?: Id;
  msg?: string;
  createDate?: Id;
  createDateStr?: string;
  [field: string]: unknown;
};

export type JoinCodeInfo = { containerId?: Id; homeId?: Id; siteId?: Id; id?: Id; validCode?: string; qrCodeGenerateTimeStamp?: Id };

type MemberChange = { familyRoleType: Id; familyMemberId: Id; containerId: Id; memberId: Id | null; flag?: 0 };

const post = <T = unknown>(path: string, body: unknown) => postTo<T>(quon(path), body);

export const searchFamilyInfos = (body: { memberId: Id }) => post<FamilyInfo[]>('/v1/family/searchFamilyInfos', body);

export const searchFamilyDetail = (containerId: Id) => get<SiteDetail>(quon(`/v1/family/searchFamilyDetail?containerId=${inPath(containerId)}`));

/** Changes a member's role, or removes the member with `flag` 0. */
export const managerFamilyMember = (body: MemberChange) => post('/v1/family/managerFamilyMember', body);

export const getGenerateQrCodeInfo = (containerId: Id) => get<JoinCodeInfo>(quon(`/v1/family/getGenerateQrCodeInfo?containerId=${inPath(containerId)}`));

export const saveFamilyJoinApplication = (body: FamilyJoinApplication) => post('/v1/familyJoinApplication/saveFamilyJoinApplication', body);

/** Status 2 approves, 3 rejects. */
export const joinFamilyApplyReview = (body: { memberId: Id | null; containerId: Id; applicationId: Id; status: 2 | 3 }) =>
  post('/v1/family/joinFamilyApplyReview', body);

export const getFamilyJoinApplicationMsgs = (body: { pageNum: number; pageSize: number; memberId: Id | null }) =>
  post<PagedData<JoinApplicationRecord>>('/v1/familyJoinApplication/getFamilyJoinApplicationMsgs', body);
