import { post, quon, type Id } from './calls';

export enum FeedbackType {
  DATA_ERROR = 10010001,
  APP_ERROR = 10010002,
  TRANSLATION_ERROR = 10010003,
  MESSAGE_ERROR = 10010004,
  FUNCTION_ERROR = 10010005,
  UI_INTERACTION_ERROR = 10010006,
  OTHER_ERROR = 10010007,
}

export type FeedbackRequest = {
  memberId: Id;
  desc: string;
  feedbackCategoryReqDTOS: { feedbackType: number }[];
  feedbackFileDTOS: { fileId: string; fileName: string }[];
};

/** The path is spelt as the service spells it. */
export const saveFeedbackInfo = (body: FeedbackRequest) => post(quon('/v1/feebackInfo/saveFeedbackInfo'), body);
