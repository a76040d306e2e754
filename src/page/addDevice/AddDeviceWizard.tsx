/*
 * Lays out the four steps of adding a device and connects them to the state that useAddDevice
 * holds. The route and the selected site supply the site and room; the hook supplies the current
 * step, the form and the handlers. The steps share one form model, and the buttons below them
 * drive the hook, which reaches the mounted step through a ref. Covers and dialogs follow from the
 * hook's state, so this component keeps none of its own.
 */
import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { KeyboardAvoidingView, StyleSheet, View } from 'react-native';
import { AppHeader } from '@/components/ui/AppHeader';
import { ConfirmModal } from '@/components/ui/ConfirmModal';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { PageBackground } from '@/components/ui/PageBackground';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { firstText } from '@/lib/read';
import { firstParam, type RouteParams } from '@/lib/routeParams';
import { describeModel } from '@/models/addDevice/deviceOptions';
import { smartHomeModelUsesRoom } from '@/models/smartHome/deviceModels';
import { isUnassignedRoom } from '@/models/smartHome/deviceRooms';
import { useSelectedSiteId } from '@/stores/site';
import { Step1 } from './model/Step1';
import { Step2 } from './naming/Step2';
import { NetConfigRouter } from './network/NetConfigRouter';
import { ScanQRContent } from './serial/ScanQRContent';
import { ShellyDialog } from './shelly/ShellyDialog';
import { StepButtons } from './StepButtons';
import { StepContainer } from './StepContainer';
import { useAddDevice } from './useAddDevice';

/** Brings a new device home: its model, its serial number, the network, a name and a room. */
export function AddDeviceWizard() {
  const { t } = useTranslation('smartHome');
  const params: RouteParams = useLocalSearchParams();
  const selected = useSelectedSiteId();
  // The stationId parameter is looked at only when siteId is absent; the selected site comes after
  // both.
  const siteId = firstText(firstParam(params.siteId ?? params.stationId), selected);
  const roomId = firstText(firstParam(params.roomId));
  // A room that counts as unassigned is handed over as no room, so its id does not reach the
  // wizard as a real one.
  const wizard = useAddDevice(siteId, isUnassignedRoom(roomId) ? '' : roomId);
  const { formModel, setFormModel, step, isShelly, loadingText } = wizard;
  const form = { formModel, setFormModel };

  // The link to a Shelly is needed while its name is typed.
  const isNetworkKept = step === 3 || (isShelly && step === 4);
  // For a Shelly both steps stay mounted during 3 and 4, and display hides the one that is not
  // current, so going back and forth loses neither the connection nor the typed name. Other
  // devices have one of them mounted at a time. Since the hidden naming step already holds
  // stepHandle during a Shelly's step 3, the network step needs a ref of its own.
  const isNamingKept = step === 4 || (isShelly && step === 3);
  return (
    <PageBackground>
      <AppHeader title={t('添加设备')} />
      <KeyboardAvoidingView behavior="padding" style={{ flex: 1 }}>
        <StepContainer step={step} skipSn={isShelly} />
        <View
          style={{ flex: 1 }}
          onStartShouldSetResponderCapture={() => {
            // Runs in the capture phase, before the touched child gets its turn. Returning false
            // leaves the touch to that child; true would claim it here, and the fields and lists
            // of the step would not react. The header and the step buttons lie outside this view,
            // so touching them does not call it.
            wizard.beginAnew();
            return false;
          }}
        >
          {step === 1 && <Step1 ref={wizard.stepHandle} onSelectModel={wizard.selectModel} />}
          {step === 2 && <ScanQRContent ref={wizard.stepHandle} {...form} />}
          {isNetworkKept && (
            <View style={[{ flex: 1 }, step !== 3 && { display: 'none' }]}>
              <NetConfigRouter
                ref={wizard.network}
                {...form}
                setLoadingText={wizard.setLoadingText}
                onDeviceAlreadyNetworked={wizard.skipNetwork}
                onShellyDeviceIdentified={wizard.checkShellyDeviceAvailable}
                onUnexpectedDisconnect={wizard.handleShellyUnexpectedDisconnect}
              />
            </View>
          )}
          {isNamingKept && (
            <View style={[{ flex: 1 }, step !== 4 && { display: 'none' }]}>
              <Step2 ref={wizard.stepHandle} {...form} siteId={siteId} />
            </View>
          )}
        </View>
        <StepButtons step={step} onPrev={wizard.back} onNext={() => void wizard.next()} nextLoading={wizard.isBusy} />
        {loadingText !== null && <LoadingCover text={loadingText} />}
      </KeyboardAvoidingView>
      <CreationDialog wizard={wizard} />
      <ShellyDialog trouble={wizard.trouble} onClose={() => wizard.setTrouble(null)} onConfirm={wizard.confirmTrouble} onCancel={wizard.cancelTrouble} />
    </PageBackground>
  );
}

/** Keeps fingers off the steps while a device or the service works. The way out of the page stays free. */
function LoadingCover({ text }: { text: string }) {
  // The caller mounts this for any text but null, so an empty one still blocks the steps: it shows
  // the spinner alone, and the label falls back to the general loading text. It fills the
  // KeyboardAvoidingView and, as its last child, lies over the steps and their buttons but not
  // over the header.
  const { t } = useTranslation();
  return (
    <View
      role="status"
      aria-label={text || t('common.loading')}
      style={[StyleSheet.absoluteFill, { alignItems: 'center', justifyContent: 'center', padding: 32, backgroundColor: colors.scrim }]}
    >
      <View style={{ minWidth: 120, alignItems: 'center', gap: 16, padding: 24, borderRadius: 16, backgroundColor: colors.sheet }}>
        <CupertinoActivityIndicator size="large" color={colors.text} />
        {text ? <Text textAlign="center">{text}</Text> : null}
      </View>
    </View>
  );
}

/**
 * Sums up the form for a last look before create runs. It reads the wizard's form model at each
 * render, so it holds no copy that could grow old.
 */
function CreationDialog({ wizard: { formModel, isConfirming, setConfirming, create } }: { wizard: ReturnType<typeof useAddDevice> }) {
  const { t } = useTranslation('smartHome');
  const { factory, type, model } = describeModel(formModel.model);
  // Each entry is a name and a value. The room's entry is spread in only for models that use a
  // room, so for others the line is missing altogether; a room without a name shows as "--".
  const lines = [
    [t('设备名称'), formModel.deviceName],
    ...(smartHomeModelUsesRoom(formModel.model) ? [[t('选择房间'), formModel.roomName || '--']] : []),
    [t('生产厂家'), factory],
    [t('设备类型'), type],
    [t('设备型号'), model],
  ];
  // The modal takes a target instead of a flag, so false is turned into null. Whatever it passes
  // to setDataTarget, the answer here is to end the confirming state.
  return (
    <ConfirmModal
      dataTarget={isConfirming || null}
      setDataTarget={() => setConfirming(false)}
      title={t('完成设备设置')}
      description={lines.map(([name, value]) => `${name}: ${value}`).join('\n')}
      handleConfirm={create}
    />
  );
}
