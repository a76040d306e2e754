/*
 * Collects a serial number for the add-device wizard and keeps it in the shared form model, so it
 * outlives this screen. Three views take turns: the scanner, the result of a scan, and a text
 * field. Camera and album texts both pass through one function, which rejects unreadable codes and
 * stores the others, while typed text goes straight to the form. A ref works as a latch between
 * these ways: once a code is taken or the scanner is left, late results are dropped until the
 * latch is released. The wizard calls the exposed validate before it moves on.
 */
import { useEffect, useImperativeHandle, useRef, useState, type Ref } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, View } from 'react-native';
import { StepTitle } from '@/components/provisioning/StepTitle';
import { Button } from '@/components/ui/Button';
import { ConfirmModal } from '@/components/ui/ConfirmModal';
import { IconButton } from '@/components/ui/IconButton';
import { TextField } from '@/components/ui/TextField';
import type { FormModel, SetFormModel } from '@/models/addDevice/formModel';
import { isStarChargingPileModel } from '@/models/smartHome/deviceModels';
import { showToast } from '@/stores/toast';
import { StepIncomplete, type StepHandle } from '../stepHandle';
import { CPID_LENGTH, isReadableCode, limitCpid, parseSnCode } from './serialNumber';
import { scanSnFromAlbum } from './scanSnFromAlbum';
import { ScanView } from './ScanView';
import { SerialCard } from './SerialCard';

type Props = { ref?: Ref<StepHandle>; formModel: FormModel; setFormModel: SetFormModel };

/** The serial number of the new device: scanned, read from a picture, or typed. */
export function ScanQRContent({ ref, formModel, setFormModel }: Props) {
  const { t } = useTranslation('smartHome');
  const { model, snCode } = formModel;
  const isCpid = isStarChargingPileModel(model);
  // Starts at the scanner even when the form already holds a number; that number is then shown
  // below the camera.
  const [view, setView] = useState<'scan' | 'result' | 'manual'>('scan');
  // Opens the failure dialog and also pauses the camera, through isLive.
  const [hasScanFailed, setScanFailed] = useState(false);
  const [isReading, setReading] = useState(false);
  /** A camera reports the same code many times in a row: the first one counts, and none once the scanner was left. */
  const isTaken = useRef(false);
  // The reset on mount matters when React runs effects twice in development: the cleanup in
  // between would otherwise leave the latch closed.
  useEffect(() => {
    isTaken.current = false;
    return () => {
      isTaken.current = true;
    };
  }, []);

  // Checks the form's number, whichever way it came in; blanks alone count as missing. The
  // rejection makes the wizard stay on this step without a second message.
  useImperativeHandle(ref, () => ({
    async validate() {
      if (snCode.trim()) return;
      showToast(t('请输入SN号'), { type: 'warning', duration: 2000 });
      throw new StepIncomplete();
    },
  }));

  function applyScannedCode(text: string) {
    if (isTaken.current) return;
    // Closed before the check, so an unreadable code that the camera keeps reporting opens the
    // dialog just once.
    isTaken.current = true;
    if (!isReadableCode(text)) {
      setScanFailed(true);
      return;
    }
    // The pattern is applied first, the charger's limit of 20 characters after it. With the
    // pattern \d{4}, "SN:AB1234CD" gives the number "1234", while snCodeSource keeps the whole
    // text, which is sent along for cameras.
    setFormModel((current) => ({ ...current, snCode: limitCpid(parseSnCode(text, model?.snExtractRegex), isCpid), snCodeSource: text }));
    setView('result');
  }

  async function pickPicture() {
    setReading(true);
    const result = await scanSnFromAlbum();
    // Comes before the latch check, so the spinner ends even when the result is dropped.
    setReading(false);
    // The user may have begun to type, or the camera may have found a code, while the picture was
    // read. A cancelled pick matches no branch below and stays silent.
    if (isTaken.current) return;
    const warn = (text: string) => showToast(text, { type: 'warning', duration: 2000 });
    if (result.status === 'success') applyScannedCode(result.sn);
    else if (result.status === 'failed') setScanFailed(true);
    else if (result.status === 'permission-denied') warn(t('请去设置中开启相册权限，否则无法选择图片。'));
    else if (result.status === 'error') warn(t('识别过程中发生错误，请重试。'));
  }

  // The latch has to be opened by hand here: this component stays mounted between views, so its
  // mount effect doesn't run again.
  function scan() {
    isTaken.current = false;
    setView('scan');
  }

  const name = t(isCpid ? 'CPID码' : '设备序列号');
  return (
    <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={{ flexGrow: 1, gap: 16, padding: 16 }}>
      {view === 'scan' && (
        <ScanView
          isLive={!hasScanFailed}
          isReading={isReading}
          known={snCode.trim() ? { name, serial: snCode } : null}
          manualLabel={t(isCpid ? '输入CPID码' : '输入设备序列号')}
          onCode={applyScannedCode}
          onPickPicture={() => void pickPicture()}
          onType={() => {
            // Keeps a late camera report or a picture still being read from replacing what the
            // user types.
            isTaken.current = true;
            setView('manual');
          }}
        />
      )}
      {view === 'result' && (
        <>
          <StepTitle title={t('扫描结果')} line={t('请确认设备序列号')} />
          <SerialCard name={name} serial={snCode} />
          <Button
            kind="secondary"
            icon="qrcode-scan"
            label={t('返回扫描')}
            onPress={() => {
              // Going back from a result discards it, unlike the scan button of the text field,
              // which keeps the typed number.
              setFormModel((current) => ({ ...current, snCode: '', snCodeSource: '' }));
              scan();
            }}
          />
        </>
      )}
      {view === 'manual' && (
        <TextField
          label={name}
          placeholder={t(isCpid ? 'CPID码' : '请输入设备序列号')}
          value={snCode}
          onChangeText={(text) => setFormModel((current) => ({ ...current, snCode: limitCpid(text, isCpid) }))}
          maxLength={isCpid ? CPID_LENGTH : undefined}
          autoCapitalize="none"
          autoCorrect={false}
          note={t(isCpid ? 'CPID码位于设备标签上，为二维码样式' : '序列号通常位于设备标签上，标记为 SN，长度为 16-18 位字符')}
          right={
            <View style={{ paddingHorizontal: 10 }}>
              <IconButton icon="qrcode-scan" label={t('扫描二维码')} onPress={scan} />
            </View>
          }
        />
      )}
      <ConfirmModal
        dataTarget={hasScanFailed || null}
        setDataTarget={() => setScanFailed(false)}
        dismissOnOverlayPress={false}
        title={t('二维码扫描失败')}
        description={t('无法识别该二维码，建议使用手动添加的方式进行设备添加。')}
        descriptionTextAlign="center"
        confirmText={t('手动添加')}
        onCancel={() => {
          // An unreadable camera code has left the latch closed; without this the camera would run
          // again but its codes would be ignored.
          isTaken.current = false;
        }}
        handleConfirm={() => {
          setScanFailed(false);
          setView('manual');
        }}
      />
    </ScrollView>
  );
}
