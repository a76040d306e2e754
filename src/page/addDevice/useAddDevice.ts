import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Keyboard } from 'react-native';
import { createGuard } from '@/hooks/navigation';
import { useAction } from '@/hooks/useAction';
import { useLeavePage } from '@/hooks/useLeavePage';
import { DOUBLE_TAP_MS } from '@/hooks/useOwnTap';
import { toText } from '@/lib/text';
import { wait } from '@/lib/wait';
import type { SmartHomeModel } from '@/models/addDevice/formModel';
import { checkDeviceExists, createDeviceAddition } from '@/queries/addDevice';
import { readArrivingDevice, waitChargingPileDistributionNetworkReady, waitShellyDistributionNetworkReady } from '@/queries/deviceArrival';
import { getFailureText } from '@/services/answers';
import { refreshSmartHomeDeviceList } from '@/stores/events';
import { showToast } from '@/stores/toast';
import {
  buildAddDeviceParams,
  chooseModel,
  getCreatedDeviceId,
  getNextStep,
  getPreviousStep,
  isCamera,
  isChargingPileAddFlow,
  isShellyAddFlow,
  type Step,
} from './flow';
import { buildShellyFields, getShellyDeviceSn } from './shelly/shellyRequest';
import type { ShellyNetConfigHandle } from './network/ShellyNetConfig';
import type { ShellyTrouble } from './shelly/ShellyDialog';
import { useShellyAccount } from './shelly/useShellyAccount';
import { StepIncomplete, type StepHandle } from './stepHandle';
import { useFormModel } from './useFormModel';

const SHELLY_SETTLE_MS = 30_000;
const SHELLY_REQUEST_MS = 30_000;
/** As long as the network screens' own messages are read. */
const TOAST_MS = 2500;

/** The way of a new device into a site: what each step needs, when the next one comes, and the device's creation at the end. */
export function useAddDevice(siteId: string, roomId: string) {
  const { t } = useTranslation('smartHome');
  const leavePage = useLeavePage();
  const { formModel, setFormModel, latest } = useFormModel(roomId);
  const { model } = formModel;
  const isShelly = isShellyAddFlow(model);

  const [step, setStep] = useState<Step>(1);
  const [isBusy, setBusy] = useState(false);
  const [loadingText, setLoadingText] = useState<string | null>(null);
  const [isConfirming, setConfirming] = useState(false);
  const [trouble, setTrouble] = useState<ShellyTrouble | null>(null);
  const stepHandle = useRef<StepHandle>(null);
  const network = useRef<ShellyNetConfigHandle>(null);

  const account = useShellyAccount({ formModel, setFormModel, latest, network, isDue: isShelly && step === 4 });

  // ---- steps
  /** The step's work that Next began. Whoever leaves the step waits for nothing any more. */
  const running = useRef<AbortController>(null);
  /** The charger's words, which wait for those of its network screen to be read. */
  const later = useRef<ReturnType<typeof setTimeout>>(undefined);

  function endStepWork() {
    clearTimeout(later.current);
    running.current?.abort();
    running.current = null;
  }
  useEffect(
    () => () => {
      clearTimeout(later.current);
      running.current?.abort();
    },
    [],
  );

  /** Words about the last try would seem to be about what the user does now. */
  const beginAnew = () => clearTimeout(later.current);

  function goTo(next: Step) {
    Keyboard.dismiss();
    endStepWork();
    setBusy(false);
    setLoadingText(null);
    setStep(next);
  }

  /** The second tap of a double tap would meet the step that the first one opened. */
  const mayGoOn = useRef(createGuard(DOUBLE_TAP_MS));
  const mayGoBack = useRef(createGuard(DOUBLE_TAP_MS));

  const alarm = (text: string | null, duration = 3000) => showToast(text, { type: 'error', duration });

  /** False when the step has told why it is not done. */
  async function finishStep(signal: AbortSignal): Promise<boolean> {
    const isCharger = isChargingPileAddFlow(model);
    if (step !== 3) {
      await stepHandle.current?.validate();
      if (step !== 2 || !isCharger || !(await checkDeviceExists(latest.current.snCode.trim(), siteId))) return true;
      if (!signal.aborted) alarm(t('设备已经绑定过'));
      return false;
    }
    if ((await network.current?.configNet()) === false) return false;
    if (isCharger && !signal.aborted) {
      await waitChargingPileDistributionNetworkReady(readArrivingDevice(latest.current), signal).catch(() => {
        if (!signal.aborted) alarm(t('设备连接失败；'));
        // The password may have been wrong: the charger has to be told again.
        setFormModel((current) => ({ ...current, takenSettings: undefined }));
        throw new StepIncomplete();
      });
    }
    return true;
  }

  async function next() {
    if (running.current || !mayGoOn.current()) return;
    clearTimeout(later.current);
    const own = new AbortController();
    running.current = own;
    setBusy(true);
    try {
      const isDone = await finishStep(own.signal);
      if (own.signal.aborted || !isDone) return;
      if (step === 4) setConfirming(true);
      else goTo(getNextStep(step, model));
    } catch (error) {
      if (own.signal.aborted || error instanceof StepIncomplete) return;
      if (step === 2) alarm(getFailureText(error, t('操作失败')));
      else if (step === 3 && isChargingPileAddFlow(model)) later.current = setTimeout(() => alarm(t('设备连接失败；')), TOAST_MS);
    } finally {
      if (running.current === own) {
        running.current = null;
        setBusy(false);
      }
    }
  }

  function selectModel(chosen: SmartHomeModel) {
    setFormModel((current) => chooseModel(current, chosen));
    goTo(getNextStep(1, chosen));
  }

  // ---- a Shelly's own ways
  async function checkShellyDeviceAvailable(serial: string): Promise<boolean> {
    try {
      if (!serial) alarm(t('Shelly设备信息缺少网关编码'));
      else if (!(await checkDeviceExists(serial, siteId))) return true;
      else alarm(t('设备已经绑定过'));
    } catch (error) {
      alarm(getFailureText(error, t('操作失败')));
    }
    return false;
  }

  /** The creation that waits for a Shelly's account. */
  const creating = useRef<AbortController>(null);

  function handleShellyUnexpectedDisconnect() {
    endStepWork();
    creating.current?.abort();
    setBusy(false);
    setLoadingText(null);
    setConfirming(false);
    setTrouble('bleDisconnected');
  }

  /** Rejects when the device has no account, or the service doesn't hear it. */
  async function awaitShelly(signal: AbortSignal) {
    await Promise.race([account.ensure(), wait(SHELLY_SETTLE_MS, signal)]);
    // The lost link that ended it has a dialog of its own.
    if (signal.aborted) throw new StepIncomplete();
    if (latest.current.shellyMqttWriteStatus !== 'success') throw new Error(latest.current.shellyMqttWriteError || t('MQTT写入未完成，请稍后重试'));
    await waitShellyDistributionNetworkReady({ ...readArrivingDevice(latest.current), deviceSN: getShellyDeviceSn(latest.current) });
  }

  // ---- creation
  const [addDevice] = useState(createDeviceAddition);

  /** What helps when a Shelly's creation fails where it is now. */
  const remedy = useRef<ShellyTrouble>('retryAdd');

  async function create(isRetry: boolean): Promise<unknown> {
    const form = latest.current;
    const params = buildAddDeviceParams(form, siteId);
    const serial = form.snCode.trim();
    if (isShellyAddFlow(form.model)) {
      setLoadingText(isRetry ? t('正在重新配置设备') : `${t('请耐心等待添加结果')}\n${t('设备可能会重启')}`);
      const own = new AbortController();
      creating.current = own;
      // What a second try doesn't bring, only a new set-up can.
      remedy.current = isRetry ? 'manualSetup' : 'retryAdd';
      await awaitShelly(own.signal);
      remedy.current = 'retryAdd';
      const details = { ...buildAddDeviceParams(latest.current, siteId), ...buildShellyFields(latest.current) };
      return addDevice(siteId, { serial: toText(details.deviceSN), details, wasFree: true, timeoutMs: SHELLY_REQUEST_MS });
    }
    setLoadingText('');
    if (isCamera(form.model)) return addDevice(siteId, { serial, details: { ...params, deviceInfo: form.snCodeSource }, isCamera: true });
    // A charger's number was asked about before its set-up.
    return addDevice(siteId, { serial, details: params, wasFree: isChargingPileAddFlow(form.model) });
  }

  const creation = useAction(create, {
    of: siteId,
    failureText: t('添加失败'),
    onDone: (data) => {
      setLoadingText(null);
      showToast(t('新增成功'), { type: 'success', duration: 2000 });
      leavePage();
      refreshSmartHomeDeviceList({ homeId: siteId, deviceId: getCreatedDeviceId(data) });
    },
    onFailure: (text, error) => {
      if (error instanceof StepIncomplete) return;
      setLoadingText(null);
      if (!isShelly) {
        alarm(text, 2000);
        return;
      }
      console.warn('[ShellyAddDevice]', remedy.current, (error as Error).message);
      // A lost link has a dialog of its own.
      setTrouble((current) => current ?? remedy.current);
    },
  });

  function confirmTrouble(confirmed: ShellyTrouble) {
    setTrouble(null);
    if (confirmed === 'retryAdd') {
      void creation.run(true);
      return;
    }
    // The device begins anew, and so does its account.
    if (confirmed === 'manualSetup') setFormModel((current) => ({ ...current, shellyMqttWriteStatus: 'failed' }));
    goTo(3);
    if (confirmed === 'bleDisconnected') network.current?.reconnectLastDevice?.();
  }

  function cancelTrouble(cancelled: ShellyTrouble) {
    setTrouble(null);
    if (cancelled === 'bleDisconnected') goTo(3);
  }

  return {
    formModel,
    setFormModel,
    step,
    isShelly,
    isBusy,
    loadingText,
    setLoadingText,
    stepHandle,
    network,
    beginAnew,
    next,
    back: () => step > 1 && mayGoBack.current() && goTo(getPreviousStep(step, model)),
    selectModel,
    skipNetwork: () => goTo(4),
    checkShellyDeviceAvailable,
    handleShellyUnexpectedDisconnect,
    isConfirming,
    setConfirming,
    create: () => {
      setConfirming(false);
      void creation.run(false);
    },
    trouble,
    setTrouble,
    confirmTrouble,
    cancelTrouble,
  };
}
