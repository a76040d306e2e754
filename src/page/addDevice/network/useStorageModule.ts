import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { readRecords, toFiniteNumber } from '@/lib/read';
import { toText } from '@/lib/text';
import { connectToDevice, isTcpAvailable } from '@/platform/deviceNetwork';
import type { WifiNetwork } from '@/platform/wifi';
import { openStorageModule, type StorageModuleOutcome } from '@/protocols/accessPoint/storageModule';
import { showToast } from '@/stores/toast';
import type { AccessPointDevice } from './networkProps';

const outcomes: Record<Exclude<StorageModuleOutcome, 'ended'>, [text: string, type: string]> = {
  done: ['网络配置成功', 'success'],
  refused: ['网络配置失败', 'error'],
  timedOut: ['请求超时，请检查设备连接情况', 'warning'],
  notConnected: ['请连接设备热点...', 'warning'],
};

const readNetworks = (networks: unknown[]): WifiNetwork[] =>
  readRecords(networks)
    .map(({ name, strength }) => ({ name: String(name ?? ''), strength: toFiniteNumber(strength, -100) }))
    .filter(({ name }) => toText(name));

/** The Wi-Fi module of an energy storage: it tells its networks and takes its settings over a connection that stays. */
export function useStorageModule(): AccessPointDevice {
  const { t } = useTranslation('smartHome');
  const [networks, setNetworks] = useState<WifiNetwork[] | null>(null);
  const [connection, setConnection] = useState<AccessPointDevice['connection']>('waiting');
  const [lines, setLines] = useState<string[]>([]);
  const module = useRef<ReturnType<typeof openStorageModule>>(null);
  useEffect(() => {
    let isOver = false;
    void isTcpAvailable().then((isAvailable) => {
      if (isOver) return;
      if (!isAvailable) {
        setConnection('impossible');
        setNetworks([]);
        showToast(t('当前环境不支持 TCP 配网能力，请改为手动输入'), { type: 'warning', duration: 2200 });
        return;
      }
      module.current = openStorageModule(connectToDevice, {
        onConnection: (isUp) => setConnection(isUp ? 'connected' : 'waiting'),
        onNetworks: (found) => setNetworks(readNetworks(found)),
        onLog: (line) => setLines((known) => [...known, line]),
      });
    });
    return () => {
      isOver = true;
      module.current?.stop();
    };
  }, [t]);

  return {
    networks,
    connection,
    lines,
    async configNet(wifi) {
      const outcome = (await module.current?.configure(wifi)) ?? 'notConnected';
      if (outcome === 'ended') return false;
      const [text, type] = outcomes[outcome];
      showToast(t(text), { type, duration: 2000 });
      return outcome === 'done';
    },
  };
}
