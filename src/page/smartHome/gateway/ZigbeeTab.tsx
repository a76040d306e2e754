import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { DeleteDeviceModal } from '@/components/devicePage/DeleteDeviceModal';
import { DeviceNameEditModal } from '@/components/devicePage/DeviceNameEditModal';
import { DeviceCardChrome } from '@/components/smartHome/CardWrapper';
import { Button } from '@/components/ui/Button';
import { colors } from '@/components/ui/colors';
import { Switch } from '@/components/ui/Switch';
import { Text } from '@/components/ui/Text';
import { useAction } from '@/hooks/useAction';
import type { Loose } from '@/lib/read';
import { toggled } from '@/lib/toggled';
import { readDeviceId } from '@/models/smartHome/records';
import { gatewayKey, useDiscoveredDevices, useSubDevices } from '@/queries/gateway';
import { requireSuccess } from '@/services/answers';
import { deviceNetConfigRequest } from '@/services/api/provisioning';
import { refreshSmartHomeDeviceList } from '@/stores/events';
import { queryClient } from '@/stores/queryClient';
import { showToast } from '@/stores/toast';
import { SubDeviceList } from './SubDeviceList';

type Props = { containerId: string; deviceId: string };

/** The devices behind a gateway, and the way for new ones to join. */
export function ZigbeeTab({ containerId, deviceId }: Props) {
  const { t } = useTranslation('smartHome');
  const [isPairing, setPairing] = useState(false);
  const [chosenIds, setChosenIds] = useState<string[]>([]);
  const [renamed, setRenamed] = useState<Loose | null>(null);
  const [deleted, setDeleted] = useState<Loose | null>(null);
  const saved = useSubDevices({ containerId, deviceId });
  const discovered = useDiscoveredDevices({ containerId, deviceId }, isPairing);
  const say = (text: string, type: 'success' | 'warning') => showToast(text, { type, duration: 2000 });
  const refreshLists = () => void queryClient.invalidateQueries({ queryKey: gatewayKey(deviceId) });

  const switchTo = useCallback(
    (switchStatus: 0 | 1) => deviceNetConfigRequest.zigbeeSwitch({ containerId, roruId: deviceId, switchStatus }),
    [containerId, deviceId],
  );

  // A gateway must not stay open for strangers: whichever way pairing ends, it is told to stop.
  const isHere = useRef(false);
  useFocusEffect(
    useCallback(() => {
      isHere.current = true;
      return () => {
        isHere.current = false;
        setPairing(false);
      };
    }, []),
  );
  useEffect(() => {
    if (!isPairing) return undefined;
    return () => void switchTo(0).catch(() => null);
  }, [isPairing, switchTo]);

  const pairing = useAction(
    async (isWanted: boolean) => {
      requireSuccess(await switchTo(isWanted ? 1 : 0));
      if (isWanted && !isHere.current) await switchTo(0);
      return isWanted;
    },
    {
      of: `${containerId} ${deviceId}`,
      onDone: (isWanted) => {
        if (!isHere.current) return;
        say(t(isWanted ? '已开启设备发现' : '已关闭设备发现'), 'success');
        setChosenIds([]);
        setPairing(isWanted);
        refreshLists();
      },
      failureText: t('操作失败'),
    },
  );

  const adding = useAction(
    async (deviceIds: string[]) => {
      requireSuccess(await deviceNetConfigRequest.zigbeeAddDevice({ containerId, deviceIds }));
      refreshSmartHomeDeviceList({ homeId: containerId });
    },
    {
      of: `${containerId} ${deviceId}`,
      onDone: () => {
        say(t('设备添加成功'), 'success');
        setPairing(false);
        setChosenIds([]);
        refreshLists();
      },
      failureText: t('添加失败'),
    },
  );

  const toggle = (device: Loose) => {
    const id = readDeviceId(device);
    setChosenIds((ids) => toggled(ids, id));
  };

  return (
    <View style={{ flex: 1, gap: 12 }}>
      <DeviceCardChrome innerStyle={{ gap: 12 }}>
        <View style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' }}>
          <Text strong>{t('Zigbee 配对')}</Text>
          <Switch
            label={t('Zigbee 配对')}
            value={isPairing}
            disabled={pairing.isBusy || adding.isBusy}
            onChange={(isWanted) => (containerId && deviceId ? void pairing.run(isWanted) : say(t('缺少设备参数'), 'warning'))}
          />
        </View>
        <View style={{ minHeight: 60, alignItems: 'center', justifyContent: 'center', padding: 12, borderRadius: 12, backgroundColor: colors.card }}>
          <Text kind="label" tone="secondary" textAlign="center">
            {t(isPairing ? '请长按设备上的 reset 键' : '请打开 Zigbee 选项，完成设备发现')}
          </Text>
        </View>
      </DeviceCardChrome>
      {isPairing ? (
        <SubDeviceList key="discovered" isSearching query={discovered} chosenIds={chosenIds} onToggle={toggle} onRename={setRenamed} />
      ) : (
        <SubDeviceList key="saved" query={saved} onRename={setRenamed} onDelete={setDeleted} />
      )}
      {isPairing && (
        <Button
          label={t(adding.isBusy ? '添加中...' : '完成')}
          disabled={chosenIds.length === 0}
          busy={adding.isBusy}
          onPress={() => void adding.run(chosenIds)}
          style={{ minHeight: 56 }}
        />
      )}
      <DeviceNameEditModal open={renamed !== null} homeId={containerId} device={renamed} onRequestClose={() => setRenamed(null)} onRenamed={refreshLists} />
      <DeleteDeviceModal
        isFinal
        open={deleted !== null}
        homeId={containerId}
        device={deleted}
        onRequestClose={() => setDeleted(null)}
        onCompleted={refreshLists}
      />
    </View>
  );
}
