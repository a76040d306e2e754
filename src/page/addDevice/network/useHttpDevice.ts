import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useWifiList } from '@/components/provisioning/useWifiList';
import type { WifiNetwork } from '@/platform/wifi';
import { configureOverHotspot } from '@/queries/addDevice';
import { useSiteStore } from '@/stores/site';
import { showToast } from '@/stores/toast';
import type { AccessPointDevice } from './networkProps';

const failures = {
  timedOut: ['请求超时，请检查设备是否连接', 'warning'],
  noTimezone: ['当前站点缺少时区信息，请检查站点配置后重试', 'warning'],
  badServiceAddress: ['服务地址配置无效，请重新登录后再试', 'warning'],
  failed: ['配置下发失败', 'error'],
} as const;

/** Circuit breakers and sockets: they take the home's Wi-Fi from one plain request, over their own. */
export function useHttpDevice(kind: 'socketWifi' | 'breakerWifi'): AccessPointDevice {
  const { t } = useTranslation('smartHome');
  const { getWifiList } = useWifiList();
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  const [networks, setNetworks] = useState<WifiNetwork[] | null>(null);
  const life = useRef<AbortController>(null);
  useEffect(() => {
    const own = new AbortController();
    life.current = own;
    const show = (found: WifiNetwork[]) => !own.signal.aborted && setNetworks(found.filter(({ name }) => name.trim()));
    getWifiList().then(show, () => show([]));
    return () => own.abort();
  }, [getWifiList]);

  return {
    networks,
    async configNet(wifi) {
      const outcome = await configureOverHotspot(kind, wifi, siteTimezone, life.current?.signal);
      if (outcome === 'sent') showToast(t('配置下发成功'), { type: 'success', duration: 2000 });
      else if (outcome !== 'ended') showToast(t(failures[outcome][0]), { type: failures[outcome][1], duration: 2000 });
      return outcome === 'sent';
    },
  };
}
