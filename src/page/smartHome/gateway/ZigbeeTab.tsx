/*
 * Lists the devices behind one gateway and runs the pairing that lets new ones in. The switch
 * first asks the gateway to start or stop, and isPairing follows once that request has succeeded.
 * While it is true, the list shows discovered devices instead of saved ones, and the ticked ids
 * gather in chosenIds. Confirming adds those ids and returns to the saved list. Renaming and
 * deleting each keep the record concerned in state, and its modal is open as long as that state is
 * not null.
 */
import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { DeleteDeviceModal } from '@/components/devicePage/DeleteDeviceModal';
import { DeviceNameEditModal } from '@/components/devicePage/DeviceNameEditModal';
import { Button } from '@/components/ui/Button';
import { Switch } from '@/components/ui/Switch';
import { Text } from '@/components/ui/Text';
import { useAction } from '@/hooks/useAction';
import { colors } from '@/lib/colors';
import type { Loose } from '@/lib/read';
import { toggled } from '@/lib/toggled';
import { readDeviceId } from '@/models/smartHome/records';
import { addSubDevices, switchPairing, useDiscoveredDevices, useSubDevices } from '@/queries/gateway';
import { showToast } from '@/stores/toast';
import { DeviceCardChrome } from '../deviceCard/CardWrapper';
import { SubDeviceList } from './SubDeviceList';

type Props = { siteId: string; gatewayId: string };

/** The devices behind a gateway, and the way for new ones to join. */
export function ZigbeeTab({ siteId, gatewayId }: Props) {
  const { t } = useTranslation('smartHome');
  const [isPairing, setPairing] = useState(false);
  const [chosenIds, setChosenIds] = useState<string[]>([]);
  const [renamed, setRenamed] = useState<Loose | null>(null);
  const [deleted, setDeleted] = useState<Loose | null>(null);
  const saved = useSubDevices(siteId, gatewayId);
  const discovered = useDiscoveredDevices(siteId, gatewayId, isPairing);
  const say = (text: string, type: 'success' | 'warning') => showToast(text, { type, duration: 2000 });

  // A gateway must not stay open for strangers: whichever way pairing ends, it is told to stop.
  const isHere = useRef(false);
  // Focus is used because a page pushed on top can leave this one mounted. Losing focus lowers the
  // ref and resets isPairing, which triggers the cleanup of the effect below. The callback must
  // stay stable: a new one on each render would run this cleanup again and switch pairing off.
  useFocusEffect(
    useCallback(() => {
      isHere.current = true;
      return () => {
        isHere.current = false;
        setPairing(false);
      };
    }, []),
  );
  // The stop is sent from the cleanup, so it covers lost focus, unmounting, a finished add and a
  // change of site or gateway, where the closure still holds the old ids. Its failure is
  // swallowed, as nobody is waiting for the result.
  useEffect(() => {
    if (!isPairing) return undefined;
    return () => void switchPairing(siteId, gatewayId, false).catch(() => null);
  }, [isPairing, siteId, gatewayId]);

  const pairing = useAction(
    async (isWanted: boolean) => {
      await switchPairing(siteId, gatewayId, isWanted);
      // Focus may be lost while the start is under way. isPairing is still false then, so the
      // effect has no cleanup to send the stop, and it has to be sent here.
      if (isWanted && !isHere.current) await switchPairing(siteId, gatewayId, false);
    },
    {
      of: `${siteId} ${gatewayId}`,
      onDone: (_done, isWanted) => {
        // Without focus, neither toast nor state may follow: setting isPairing now would show
        // pairing for a gateway that has just been told to stop.
        if (!isHere.current) return;
        say(t(isWanted ? '已开启设备发现' : '已关闭设备发现'), 'success');
        setChosenIds([]);
        setPairing(isWanted);
      },
      failureText: t('操作失败'),
    },
  );

  const adding = useAction((deviceIds: string[]) => addSubDevices(siteId, gatewayId, deviceIds), {
    of: `${siteId} ${gatewayId}`,
    onDone: () => {
      say(t('设备添加成功'), 'success');
      setPairing(false);
      setChosenIds([]);
    },
    failureText: t('添加失败'),
  });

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
            onChange={(isWanted) => (siteId && gatewayId ? void pairing.run(isWanted) : say(t('缺少设备参数'), 'warning'))}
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
      <DeviceNameEditModal open={renamed !== null} siteId={siteId} device={renamed} onRequestClose={() => setRenamed(null)} />
      <DeleteDeviceModal isFinal open={deleted !== null} siteId={siteId} device={deleted} onRequestClose={() => setDeleted(null)} />
    </View>
  );
}
