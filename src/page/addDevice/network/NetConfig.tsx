import { useImperativeHandle } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, View } from 'react-native';
import { StepTitle } from '@/components/provisioning/StepTitle';
import { WifiChoice } from '@/components/provisioning/WifiChoice';
import { Card } from '@/components/ui/Card';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { hasTakenSettings, readWifiSettings } from '@/models/addDevice/formModel';
import { showToast } from '@/stores/toast';
import { StepIncomplete } from '../stepHandle';
import type { AccessPointDevice, NetworkProps } from './networkProps';
import { useHttpDevice } from './useHttpDevice';
import { useStorageModule } from './useStorageModule';

type Props = NetworkProps & { kind: 'socketWifi' | 'breakerWifi' | 'energyStorageWifi' };

/** Devices that open a Wi-Fi of their own, which the phone has joined. */
export const NetConfig = ({ kind, ...props }: Props) =>
  kind === 'energyStorageWifi' ? <StorageNetConfig {...props} /> : <HttpNetConfig {...props} kind={kind} />;

function HttpNetConfig({ kind, ...props }: NetworkProps & { kind: 'socketWifi' | 'breakerWifi' }) {
  return <AccessPointForm {...props} device={useHttpDevice(kind)} />;
}

function StorageNetConfig(props: NetworkProps) {
  return <AccessPointForm {...props} device={useStorageModule()} />;
}

function AccessPointForm({ ref, formModel, setFormModel, device }: NetworkProps & { device: AccessPointDevice }) {
  const { t } = useTranslation('smartHome');
  const { wifiName, wifiPwd } = formModel;
  const { networks, connection, lines = [], configNet } = device;
  const isWaiting = connection === 'waiting';
  const isConnected = connection === 'connected';
  const isDone = hasTakenSettings(formModel);

  useImperativeHandle(ref, () => ({
    async configNet() {
      if (isDone) return;
      const missing = !wifiName ? (networks?.length ? '请选择WiFi' : '请输入WiFi名称') : !wifiPwd ? '请输入WiFi密码' : null;
      if (missing) showToast(t(missing), { type: 'warning', duration: 2000 });
      if (missing || !(await configNet({ ssid: wifiName, password: wifiPwd }))) throw new StepIncomplete();
      setFormModel((current) => ({ ...current, takenSettings: readWifiSettings(formModel) }));
    },
  }));

  return (
    <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={{ gap: 16, padding: 16 }}>
      <StepTitle title={t('选择Wi-Fi')} line={t('支持使用5GHz Wi-Fi进行设备连接')} />
      <View role="status" style={{ flexDirection: 'row', alignItems: 'center', gap: 10 }}>
        {isDone || isConnected ? (
          <Icon name="check-circle" size={20} color={colors.good} />
        ) : isWaiting ? (
          <CupertinoActivityIndicator />
        ) : (
          <Icon name="access-point" size={20} color={colors.pictogram} />
        )}
        <Text kind="label" tone="secondary" flex={1}>
          {t(isDone ? '配置下发成功' : isConnected ? '已连接' : '请连接设备热点...')}
        </Text>
      </View>
      <WifiChoice
        networks={networks ?? []}
        isLoading={networks === null && !isWaiting}
        isTyped={networks?.length === 0 || (isWaiting && !networks)}
        wifiName={wifiName}
        wifiPwd={wifiPwd}
        onChange={(fields) => setFormModel((current) => ({ ...current, ...fields }))}
      />
      {lines.length > 0 && (
        <Card style={{ gap: 4 }}>
          <Text role="heading" aria-level={2} kind="label" strong>
            {t('测试连接')}
          </Text>
          {lines.map((line, index) => (
            <Text key={index} kind="caption" tone="secondary">
              {line}
            </Text>
          ))}
        </Card>
      )}
    </ScrollView>
  );
}
