import { useCallback } from 'react';
import { useTranslation } from 'react-i18next';
import { listWifi, type WifiNetwork } from '@/platform/wifi';
import { showToast } from '@/stores/toast';

/** The networks that the phone sees, strongest first. Rejects once the user knows why there are none. */
export function useWifiList(): { getWifiList: () => Promise<WifiNetwork[]> } {
  const { t } = useTranslation('smartHome');
  const getWifiList = useCallback(async () => {
    const list = await listWifi();
    if (list.state === 'ready') return list.networks;
    if (list.state === 'refused') showToast(t('未获取到位置权限，回退至手动模式'), { type: 'warning', duration: 2000 });
    else showToast(t('当前环境不支持 WiFi 列表能力，请改为手动输入'), { type: 'warning', duration: 2200 });
    throw new Error(`The phone's Wi-Fi list is ${list.state}`);
  }, [t]);
  return { getWifiList };
}
