import { FeedbackType } from '@/queries/feedback';
import type { FeedbackRequest } from '@/services/api/feedback';

export const FEEDBACK_CATEGORY_TYPES = [
  { label: 'feedback.categories.dataIssue', code: FeedbackType.DATA_ERROR },
  { label: 'feedback.categories.appIssue', code: FeedbackType.APP_ERROR },
  { label: 'feedback.categories.translationIssue', code: FeedbackType.TRANSLATION_ERROR },
  { label: 'feedback.categories.messageIssue', code: FeedbackType.MESSAGE_ERROR },
  { label: 'feedback.categories.featureIssue', code: FeedbackType.FUNCTION_ERROR },
  { label: 'feedback.categories.ui', code: FeedbackType.UI_INTERACTION_ERROR },
  { label: 'feedback.categories.other', code: FeedbackType.OTHER_ERROR },
] as const;

export type FeedbackCategory = (typeof FEEDBACK_CATEGORY_TYPES)[number]['code'];

export type FeedbackFile = { fileId: string; fileName: string; uri: string };

type FeedbackForm = { categories: FeedbackCategory[]; description: string; files: FeedbackFile[] };

export const MAX_PICTURES = 3;
export const MAX_PICTURE_BYTES = 3 * 1024 * 1024;
export const MAX_DESCRIPTION = 200;
const MIN_DESCRIPTION = 10;

export function getFeedbackErrors({ categories, description }: Pick<FeedbackForm, 'categories' | 'description'>) {
  const { length } = description;
  return {
    category: categories.length > 0 ? null : ('feedback.selectCategory' as const),
    description: length < MIN_DESCRIPTION ? ('feedback.descriptionMin' as const) : length > MAX_DESCRIPTION ? ('feedback.descriptionMax' as const) : null,
  };
}

/** Categories travel in the order in which they were chosen. */
export function buildFeedbackRequest({ categories, description, files }: FeedbackForm, memberId: string | number | null | undefined): FeedbackRequest {
  return {
    memberId: memberId || '',
    desc: description,
    feedbackCategoryReqDTOS: categories.map((feedbackType) => ({ feedbackType })),
    feedbackFileDTOS: files.map(({ fileId, fileName }) => ({ fileId, fileName })),
  };
}
