import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { pickPictures, PictureAccessDenied, type PickedPicture } from '@/platform/pictures';
import { storePicture } from '@/queries/feedback';
import { FILE_VIEW_URL, getApiBaseUrl } from '@/services/serverArea';
import { showToast } from '@/stores/toast';
import { MAX_PICTURE_BYTES, MAX_PICTURES, type FeedbackFile } from './feedbackForm';

async function uploadPicture(picture: PickedPicture): Promise<FeedbackFile | null> {
  const stored = await storePicture(picture);
  return stored && { ...stored, uri: getApiBaseUrl() + FILE_VIEW_URL + stored.fileId };
}

/** Pictures are stored at the service as soon as they are picked. */
export function useFeedbackPictures() {
  const { t } = useTranslation();
  const [files, setFiles] = useState<FeedbackFile[]>([]);
  const [uploading, setUploading] = useState(0);

  async function add() {
    const fail = (text: string) => showToast(text, { type: 'error', duration: 2000 });
    let picked: PickedPicture[];
    try {
      picked = await pickPictures({ limit: MAX_PICTURES - files.length, asksAlbumAccess: true });
    } catch (error) {
      fail(t(error instanceof PictureAccessDenied ? 'feedback.permissionDenied' : 'common.operationFailed'));
      return;
    }
    const kept: FeedbackFile[] = [];
    const fitting = picked.filter(({ size }) => size <= MAX_PICTURE_BYTES);
    if (fitting.length < picked.length) fail(t('feedback.imageTooLarge'));
    setUploading((count) => count + fitting.length);
    for (const picture of fitting) {
      const file = await uploadPicture(picture).catch(() => null);
      if (file) kept.push(file);
      else fail(t('feedback.uploadFailed'));
      setUploading((count) => count - 1);
    }
    setFiles((current) => [...current, ...kept].slice(0, MAX_PICTURES));
  }

  const remove = (fileId: string) => setFiles((current) => current.filter((file) => file.fileId !== fileId));

  return { files, isUploading: uploading > 0, add, remove };
}
