import type { PagedData } from '../request';
import { post, quon, type Id } from './calls';

export type UnreadCounts = {
  /** All of them together. */
  unReadCount: number;
  unReadAlarmCount: number;
  unReadSystemCount: number;
  unReadFamilyCount: number;
  unReadServiceCount: number;
};

export type MessageRecord = {
  /** The id that the read and delete calls take. */
  msgServiceBusinessId?: Id;
  msgId?: Id;
  msgTitle?: string | null;
  msgTime?: string | null;
  messageBody?: string | null;
  /** 0 unread. */
  readStatus?: Id | null;
};

const readState = (path: string) => `/quonMsg/v1/msgInfo/${path}`;

/** Marks one alarm, message or join application read. */
export const readAppPushMsg = (body: { memberId?: Id | null; msgServiceBusinessId: Id }) => post(readState('readAppPushMsg'), body);

export const getUnReadCount = (body: { memberId: Id }) => post<Partial<UnreadCounts>>(readState('getUnReadCount'), body);

export const listSystemMsg = (body: { pageNum: number; pageSize: number; type: 2 }) => post<PagedData<MessageRecord>>(quon('/v1/msg/listSystemMsg'), body);

export const deleteMessage = (body: { msgServiceBusinessId: Id; memberId: Id | null }) => post(readState('deleteMsgSubInfo'), body);

export const markAllMessagesReadByCategory = (body: { memberId: Id | null; msgType: number; msgSubType?: Id }) => post(readState('readAllMsg'), body);

export const listServiceMsg = (body: object) => post(quon('/v1/msg/listMsg'), body);
