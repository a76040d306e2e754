/*
 * Sets up the Wi-Fi of one given charger by joining a provisioning flow to the configuration
 * screen. The flow is created once and publishes views; each view decides whether the spinner, the
 * configuration or a failure is drawn. Events of the configuration screen go back into the flow,
 * which reports the result and the start of writing through the callbacks.
 */
import { useEffect, useImperativeHandle, useLayoutEffect, useRef, useState, type Ref } from 'react';
import { View } from 'react-native';
import { ChargingPileNetConfig } from '@/components/provisioning/ChargingPileNetConfig';
import type { NetConfigHandle } from '@/components/provisioning/WifiConfig';
import { Button } from '@/components/ui/Button';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Text } from '@/components/ui/Text';
import { getPageTexts } from '@/i18n/pageTexts';
import { createFormModel } from '@/models/addDevice/formModel';
import { allowsPlainHttp } from '@/platform/webView';
import type { ChargerProvisioningRequest } from '@/services/assistant/chargerProvisioning';
import { createChargerProvisioningClient } from '@/services/assistant/provisioningClient';
import type { ChargerProvisioningResult } from '../host/results';
import { DialogPage } from './DialogPage';
import { createProvisioningFlow, type ProvisioningFailure, type ProvisioningView } from './provisioningFlow';

/**
 * The stage 'ocpp' outweighs the code: with SERIAL_MISMATCH it still gives the 'ocpp' text. In
 * other stages two codes have texts of their own, and the rest share 'other'.
 */
const getFailureKey = ({ stage, code }: ProvisioningFailure) =>
  `hostDialogs.provisioning.failure.${stage === 'ocpp' ? 'ocpp' : code === 'SERIAL_MISMATCH' || code === 'RESULT_UNKNOWN' ? code : 'other'}` as const;

/**
 * Sending outweighs scanning when both are true.
 */
const getSendKey = ({ isSending, isScanning }: ProvisioningView) =>
  `hostDialogs.provisioning.${isSending ? 'sending' : isScanning ? 'searching' : 'send'}` as const;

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
  const t = getPageTexts(english);
  // The flow outlives single drawings, so it calls the callbacks through this ref and reaches the
  // newest ones.
  const latest = useRef({ onResult, onWriteStarted });
  useLayoutEffect(() => {
    latest.current = { onResult, onWriteStarted };
  });
  // Null until the flow publishes its first view; the spinner is shown meanwhile.
  const [view, setView] = useState<ProvisioningView | null>(null);
  // Kept out here because a new attempt remounts the configuration screen through its key; what
  // was entered in the form survives that.
  const [formModel, setFormModel] = useState(createFormModel);
  // The initializer runs only for the first drawing, so a later change of request, address, token
  // or signal doesn't reach the flow. Another request needs a newly mounted dialog.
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
    // The flow's functions are passed on bare, here and in the handlers below, so they must work
    // without "this".
    return flow.end;
  }, [flow]);
  useImperativeHandle(ref, () => flow.leave);
  // Null while the configuration screen isn't mounted; sending then calls nothing on it.
  const screen = useRef<NetConfigHandle>(null);
  const failure = view?.failure;

  // A failure takes precedence over an operation, both in the body and in the footer: the send
  // button goes, and a retry is offered only if the failure allows one.
  return (
    <DialogPage
      title={t('hostDialogs.provisioning.title')}
      subtitle={request.target.label}
      footer={
        <>
          <Button kind="secondary" label={t(failure ? 'common.close' : 'common.cancel')} onPress={flow.leave} style={{ flexGrow: 1 }} />
          {failure?.isRetryable && <Button label={t('hostDialogs.provisioning.retry')} onPress={flow.retry} style={{ flexGrow: 2 }} />}
          {view?.operation && !failure && (
            <Button
              label={t(getSendKey(view))}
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
          <Text textAlign="center">{t(getFailureKey(failure))}</Text>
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
              {t('hostDialogs.provisioning.checkWifi')}
            </Text>
          )}
        </View>
      ) : (
        <View role="status" style={{ flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16 }}>
          <CupertinoActivityIndicator size="large" />
          <Text tone="secondary">{t('hostDialogs.provisioning.preparing')}</Text>
        </View>
      )}
    </DialogPage>
  );
}
