import { get, inPath, post, quon, type Id } from './calls';

export type PushSubPreference = { pushSubType?: Id; isEnable?: Id; pushMsgSubConfigId?: Id };

export type PushPreference = {
  /** 1 e-mail, 2 message, 3 app push. */
  pushType?: Id;
  pushMsgConfigId?: Id;
  /** The address that e-mails go to. */
  pushConfigExpand?: string | null;
  pushMsgSubConfigDTOS?: PushSubPreference[] | null;
};

export type PushPreferenceChange = {
  pushType: number;
  pushSubType: number;
  memberId: Id | null;
  isEnable: 0 | 1;
  pushMsgSubConfigId?: Id;
  pushMsgConfigId?: Id;
  pushConfigExpand?: string;
};

export const searchPushMsgConfig = (userId: Id) => get<PushPreference[]>(quon(`/v1/pushMsgConfig/searchPushMsgConfig/${inPath(userId)}`));

export const editPushMsgSubConfig = (changes: PushPreferenceChange[]) => post(quon('/v1/pushMsgConfig/editPushMsgSubConfig'), changes);
