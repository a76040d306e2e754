import { useEffect, useRef, type RefObject } from 'react';
import { useTranslation } from 'react-i18next';
import { withoutSecrets } from '@/lib/secrets';
import type { FormModel, SetFormModel } from '@/models/addDevice/formModel';
import { normalizeShellyTopicPrefix } from '@/protocols/shelly/mqtt';
import { normalizeShellyMqttConfig } from '@/protocols/shelly/mqttSettings';
import { registerShellyGateway } from '@/queries/addDevice';
import type { ShellyNetConfigHandle } from '../network/ShellyNetConfig';
import type { LatestForm } from '../useFormModel';
import { getShellyDeviceSn } from './shellyRequest';

type Options = {
  formModel: FormModel;
  setFormModel: SetFormModel;
  latest: LatestForm;
  /** The network screen, which holds the link. */
  network: RefObject<ShellyNetConfigHandle | null>;
  /** The user has come past the network. */
  isDue: boolean;
};

/**
 * Gives a connected Shelly its account at the message broker while the user thinks of a name. The account, with its
 * password and private key, passes through here and stays nowhere.
 */
export function useShellyAccount({ formModel, setFormModel, latest, network, isDue }: Options) {
  const { t } = useTranslation('smartHome');
  const running = useRef<{ code: string; done: Promise<void> }>(null);

  const isFor = (code: string) => getShellyDeviceSn(latest.current) === code;

  async function activate(code: string) {
    // Another device may have taken this one's place meanwhile.
    const note = (fields: Partial<FormModel>) => isFor(code) && setFormModel((current) => ({ ...current, ...fields }));
    note({ shellyMqttWriteStatus: 'requesting', shellyMqttWriteError: '', shellyMqttWriteResult: undefined });
    try {
      const raw = await registerShellyGateway(code);
      const config = normalizeShellyMqttConfig(raw);
      const credentials = { ...config, topicPrefix: normalizeShellyTopicPrefix(config.topicPrefix, code) };
      if (!isFor(code)) return;
      note({ shellyMqttWriteStatus: 'writing', shellyMqttRawConfig: withoutSecrets(raw), shellyMqttConfig: withoutSecrets(credentials) });
      if (!network.current?.activateMqtt) throw new Error(t('Shelly蓝牙链路不可用'));
      const result = await network.current.activateMqtt(credentials, code);
      note({ shellyMqttWriteStatus: 'success', shellyMqttConfig: result.mqttConfig, shellyMqttWriteResult: result });
    } catch (error) {
      const { message } = error as Error;
      console.warn('[ShellyAddDevice] Shelly MQTT配置流程失败', message);
      note({ shellyMqttWriteStatus: 'failed', shellyMqttWriteError: message || t('MQTT写入失败') });
    }
  }

  /** Begins, or waits for what has begun; resolves when the device has its account or the attempt has failed. */
  function ensure(): Promise<void> {
    const code = getShellyDeviceSn(latest.current);
    if (running.current?.code === code) return running.current.done;
    if (!code || latest.current.shellyMqttWriteStatus === 'success') return Promise.resolve();
    const own = {
      code,
      done: activate(code).finally(() => {
        if (running.current === own) running.current = null;
      }),
    };
    running.current = own;
    return own.done;
  }

  const code = getShellyDeviceSn(formModel);
  const isReady = isDue && code !== '' && Boolean(formModel.shellyProbe);
  useEffect(() => {
    if (isReady) void ensure();
    // eslint-disable-next-line react-hooks/exhaustive-deps -- once for each device that gets here
  }, [isReady, code]);

  return { ensure };
}
