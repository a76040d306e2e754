import { useEffect, useState } from 'react';
import { checkForceUpdate } from '@/services/appVersion';
import i18n from '@/i18n';
import { appUpdates } from '@/platform/updates';
import { showConfirm } from '@/stores/events';

async function offerDownloadedUpdate(isMounted: () => boolean) {
  try {
    if (!(await appUpdates.isAvailable()) || !isMounted()) return;
  } catch (error) {
    console.log('OTA update check failed', error);
    return;
  }
  try {
    await appUpdates.download();
  } catch (error) {
    console.log('fetch update failed', error);
    return;
  }
  if (isMounted()) showConfirm(i18n.t('about.otaUpdateTitle'), i18n.t('about.otaUpdateMessage'), () => void appUpdates.restart());
}

/** Asks once, at start, whether this version may be used; names the download page when it may not. */
export function useAppUpdate() {
  const [requiredUpdateUrl, setRequiredUpdateUrl] = useState<string | null>(null);
  useEffect(() => {
    let mounted = true;
    const isMounted = () => mounted;
    void checkForceUpdate((url) => mounted && setRequiredUpdateUrl(url)).then((mayGoOn) => {
      if (mayGoOn && mounted) void offerDownloadedUpdate(isMounted);
    });
    return () => {
      mounted = false;
    };
  }, []);
  return { requiredUpdateUrl };
}
