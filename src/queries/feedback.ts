import type { PickedPicture } from '@/platform/pictures';
import { requireSuccess } from '@/services/answers';
import { upload } from '@/services/api/common';
import { saveFeedbackInfo, type FeedbackRequest } from '@/services/api/feedback';
import { command } from './command';

export { FeedbackType } from '@/services/api/feedback';

/** Stores a picture at the service; yields its id and name there, or null when it was not taken. */
export async function storePicture(picture: PickedPicture) {
  const { data } = await upload(picture);
  return data?.id ? { fileId: data.id, fileName: data.fileName ?? picture.name } : null;
}

export const sendFeedback = command({ send: async (feedback: FeedbackRequest) => void requireSuccess(await saveFeedbackInfo(feedback)) });
