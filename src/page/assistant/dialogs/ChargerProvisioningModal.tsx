import { useEffect, useImperativeHandle, useLayoutEffect, useRef, useState, type Ref } from 'react';
import { View } from 'react-native';
import { ChargingPileNetConfig } from '@/components/provisioning/ChargingPileNetConfig';
import type { NetConfigHandle } from '@/components/provisioning/WifiConfig';
import { Button } from '@/components/ui/Button';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Text } from '@/components/ui/Text';
import { createFormModel } from '@/models/addDevice/formModel';
import { allowsPlainHttp } from '@/platform/webView';
import type { ChargerProvisioningRequest } from '@/services/assistant/chargerProvisioning';
import { createChargerProvisioningClient } from '@/services/assistant/provisioningClient';
import type { ChargerProvisioningResult } from '../host/results';
import { DialogPage } from './DialogPage';
import { createProvisioningFlow, type ProvisioningFailure, type ProvisioningView } from './provisioningFlow';
import { createSay, type TextPair } from './texts';

const failureTexts = {
  ocpp: [
    'Wi-Fi configuration was accepted. The OCPP server address could not be confirmed. Do not repeat Wi-Fi setup; close and check the charger’s platform connection.',
    'Wi-Fi 配置已成功下发，但 OCPP 服务器地址尚未确认。请勿重复配网，关闭后检查充电桩的平台连接。',
  ],
  SERIAL_MISMATCH: [
    'The charger SN does not match the confirmed SN. No configuration was sent. Close and check the full serial number.',
    '充电桩返回的 SN 与已确认的 SN 不一致，未下发配置。请关闭并核对完整序列号。',
  ],
  RESULT_UNKNOWN: [
    'The configuration result could not be confirmed. Do not resend it; close and check this device’s status.',
    '配置结果暂时无法确认，请勿重复下发。关闭后检查这台设备的状态。',
  ],
  other: [
    'Unable to continue charger setup. Check the connection and try again only if no configuration has been sent.',
    '无法继续配网，请检查连接。仅在尚未下发配置时可以重试。',
  ],
} satisfies Record<string, TextPair>;

function getFailureText({ stage, code }: ProvisioningFailure): TextPair {
  if (stage === 'ocpp') return failureTexts.ocpp;
  return code === 'SERIAL_MISMATCH' || code === 'RESULT_UNKNOWN' ? failureTexts[code] : failureTexts.other;
}

function getSendText({ isSending, isScanning }: ProvisioningView): TextPair {
  if (isSending) return ['Sending…', '正在下发…'];
  return isScanning ? ['Searching for Wi-Fi…', '正在搜索 Wi-Fi…'] : ['Send Wi-Fi configuration', '下发 Wi-Fi 配置'];
}

type Props = {
  /** What the back key does. */
  ref?: Ref<() => void>;
  request: ChargerProvisioningRequest;
  /** The page that asks; its service confirms the charger. */
  sourceUrl: string;
  accessToken: string;
  english?: boolean;
  signal: AbortSignal;
  onResult: (result: ChargerProvisioningResult) => void;
  /** From now on the charger may be set up, whatever follows. */
  onWriteStarted: () => void;
};

/** Puts the charger that the page asks for on the Wi-Fi. */
export function ChargerProvisioningModal({ ref, request, sourceUrl, accessToken, english = false, signal, onResult, onWriteStarted }: Props) {
  const say = createSay(english);
  const latest = useRef({ onResult, onWriteStarted });
  useLayoutEffect(() => {
    latest.current = { onResult, onWriteStarted };
  });
  const [view, setView] = useState<ProvisioningView | null>(null);
  const [formModel, setFormModel] = useState(createFormModel);
  const [flow] = useState(() =>
    createProvisioningFlow({
      request,
      client: createChargerProvisioningClient({ sourceUrl, accessToken }, undefined, allowsPlainHttp),
      signal,
      show: setView,
      onResult: (result) => latest.current.onResult(result),
      onWriteStarted: () => latest.current.onWriteStarted(),
    }),
  );
  useEffect(() => {
    flow.start();
    return flow.end;
  }, [flow]);
  useImperativeHandle(ref, () => flow.leave);
  const screen = useRef<NetConfigHandle>(null);
  const failure = view?.failure;

  return (
    <DialogPage
      title={say(['Connect charger to Wi-Fi', '充电桩 Wi-Fi 配网'])}
      subtitle={request.target.label}
      footer={
        <>
          <Button kind="secondary" label={failure ? say(['Close', '关闭']) : say(['Cancel', '取消'])} onPress={flow.leave} style={{ flexGrow: 1 }} />
          {failure?.isRetryable && <Button label={say(['Retry connection', '重试连接'])} onPress={flow.retry} style={{ flexGrow: 2 }} />}
          {view?.operation && !failure && (
            <Button
              label={say(getSendText(view))}
              disabled={!view.isReady}
              busy={view.isSending || view.isScanning}
              onPress={() => void flow.send(async () => screen.current?.configNet())}
              style={{ flexGrow: 2 }}
            />
          )}
        </>
      }
    >
      {failure ? (
        <View role="alert" style={{ flex: 1, justifyContent: 'center', padding: 32 }}>
          <Text textAlign="center">{say(getFailureText(failure))}</Text>
        </View>
      ) : view?.operation ? (
        <View style={{ flex: 1 }}>
          <ChargingPileNetConfig
            key={view.attempt}
            ref={screen}
            provisioningTarget={view.operation.target}
            signal={flow.signal}
            formModel={formModel}
            setFormModel={setFormModel}
            onConfigured={flow.configured}
            onProvisioningError={({ code, ...details }) => flow.fail(code, details)}
            onProvisioningReady={flow.ready}
            onProvisioningWriteStarted={flow.writeStarted}
            onProvisioningScanningChange={flow.scanning}
          />
          {view.showsWifiHint && (
            <Text role="alert" tone="danger" textAlign="center">
              {say(['Check the Wi-Fi name and password.', '请检查 Wi-Fi 名称和密码。'])}
            </Text>
          )}
        </View>
      ) : (
        <View role="status" style={{ flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16 }}>
          <CupertinoActivityIndicator size="large" />
          <Text tone="secondary">{say(['Preparing secure setup…', '正在准备安全配网…'])}</Text>
        </View>
      )}
    </DialogPage>
  );
}
