import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { RecordClip } from '@/models/cameras/clips';
import { requestAlbumAccess, saveVideo } from '@/platform/album';
import { downloadFile } from '@/platform/appFiles';
import type { CameraPlayback } from '@/queries/cameras';
import { getEZOpenSDKModule } from '@/services/cameraSdk';
import { showToast } from '@/stores/toast';

const getFileName = ({ startTimeMs, endTimeMs }: RecordClip) => `ez_${startTimeMs}_${endTimeMs}.mp4`;

/** Fetches a clip onto this phone, through the maker's module or from the clip's own address; null when neither gives one. */
async function fetchClip(clip: RecordClip, { deviceSerial, cameraNo, validateCode }: CameraPlayback): Promise<string | null> {
  const { source, startTimeMs, endTimeMs, downloadPath } = clip;
  const own = await getEZOpenSDKModule()
    ?.downloadRecordFile?.(deviceSerial, cameraNo, source, startTimeMs, endTimeMs, validateCode)
    .catch((error: unknown) => {
      console.warn('原生下载失败', error);
      return null;
    });
  if (own) return own;
  return downloadPath ? (await downloadFile(downloadPath, getFileName(clip))).uri : null;
}

/** Saves recordings to the album, one at a time. */
export function useClipDownload() {
  const { t } = useTranslation();
  const [isDownloading, setDownloading] = useState(false);
  const say = (name: 'permissionRequired' | 'savedToAlbum' | 'failed') => t(`devices.cameraDownload.${name}`);

  async function download(clip: RecordClip, target: CameraPlayback) {
    if (isDownloading) return;
    setDownloading(true);
    try {
      if (!(await requestAlbumAccess())) {
        console.warn('下载失败: 未授予相册权限');
        showToast(say('permissionRequired'), { type: 'warning' });
        return;
      }
      const path = await fetchClip(clip, target);
      if (path) {
        await saveVideo(getFileName(clip), path);
        showToast(say('savedToAlbum'), { type: 'success' });
      } else {
        console.warn('下载失败: 未获取到本地路径');
        showToast(say('failed'), { type: 'error' });
      }
    } catch (error) {
      console.warn('下载流程异常', error);
      showToast(say('failed'), { type: 'error' });
    } finally {
      setDownloading(false);
    }
  }

  return { isDownloading, download };
}
