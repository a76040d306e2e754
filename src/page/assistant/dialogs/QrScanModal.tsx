import { useImperativeHandle, useRef, useState, type Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/components/ui/Button';
import { colors } from '@/components/ui/colors';
import { Icon } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { CodeCamera, useCameraAccess } from '@/platform/scanner';
import type { QrScanResult } from '../host/results';
import { createSay, type TextPair } from './texts';

type ScanError = 'denied' | 'failed';

const texts = {
  title: {
    none: ['Scan the device QR code', '扫描设备二维码'],
    denied: ['Camera access is off', '未开启相机权限'],
    failed: ['Unable to scan', '暂时无法扫码'],
  },
  description: {
    none: ['Allow camera access to scan the device label and fill in its serial number (SN).', '允许使用相机，扫描设备标签上的二维码，自动填写序列号（SN）。'],
    denied: ['You can enter the serial number manually, or enable camera access in Settings.', '你可以手动输入序列号，也可以在系统设置中开启相机权限。'],
    failed: ['Enter the serial number on the device label to continue.', '请手动输入设备标签上的序列号，继续添加设备。'],
  },
  hint: ['Point the camera at the QR code on the device label', '将设备标签上的二维码对准取景区域'],
  allow: ['Allow camera access', '允许使用相机'],
  asking: ['Waiting for permission…', '等待授权…'],
  manual: ['Enter SN manually', '手动输入 SN'],
  close: ['Close scanner', '关闭扫码'],
} satisfies Record<string, TextPair | Record<string, TextPair>>;

const isCode = (text: string) => text.trim() !== '' && text.length <= 2048 && !/[\u0000-\u001f\u007f]/.test(text);

type Props = {
  /** What the back key does. */
  ref?: Ref<() => void>;
  english?: boolean;
  onResult: (result: QrScanResult) => void;
};

/** Reads one code for the page, or says why there is none. */
export function QrScanModal({ ref, english = false, onResult }: Props) {
  const say = createSay(english);
  const { top, bottom } = useSafeAreaInsets();
  const { state, ask } = useCameraAccess();
  const [asked, setAsked] = useState<'not yet' | 'asking' | 'answered'>('not yet');
  const [hasFailed, setFailed] = useState(false);
  const isReported = useRef(false);

  const refusal: ScanError | null = asked === 'answered' && state !== 'granted' ? (state === 'absent' ? 'failed' : 'denied') : null;
  const error = hasFailed ? 'failed' : refusal;
  const isScanning = state === 'granted' && !error;

  function report(result: QrScanResult) {
    if (isReported.current) return;
    isReported.current = true;
    onResult(result);
  }
  const leave = () => report({ outcome: error ?? 'cancelled' });
  useImperativeHandle(ref, () => leave);

  async function allow() {
    setAsked('asking');
    await ask().catch(() => setFailed(true));
    setAsked('answered');
  }

  const close = <IconButton icon="close" label={say(texts.close)} onPress={leave} />;
  const title = (
    <Text role="heading" aria-level={1} kind="title" flex={1}>
      {say(texts.title[error ?? 'none'])}
    </Text>
  );
  if (isScanning) {
    return (
      <View style={styles.scanner}>
        <CodeCamera
          style={StyleSheet.absoluteFill}
          isActive
          isTorchOn={false}
          onlyQr
          onCode={(text) => (isCode(text) ? report({ outcome: 'scanned', text }) : setFailed(true))}
          onReady={() => {}}
          onFailure={() => setFailed(true)}
        />
        <View style={[styles.header, styles.band, { paddingTop: top + 12 }]}>
          {title}
          {close}
        </View>
        <View pointerEvents="none" style={styles.frame} />
        <View style={[styles.band, { paddingBottom: Math.max(bottom, 16) + 8 }]}>
          <Text textAlign="center">{say(texts.hint)}</Text>
          <Button kind="secondary" label={say(texts.manual)} onPress={leave} />
        </View>
      </View>
    );
  }
  return (
    <View pointerEvents="box-none" style={styles.centred}>
      <View style={styles.dialog}>
        <View style={styles.header}>
          <Icon name={error ? 'camera-off-outline' : 'qrcode-scan'} size={32} color={error ? colors.quiet : colors.accent} />
          <View style={{ flex: 1 }} />
          {close}
        </View>
        {title}
        <Text tone="secondary">{say(texts.description[error ?? 'none'])}</Text>
        {!error && <Button label={say(asked === 'asking' ? texts.asking : texts.allow)} busy={asked === 'asking'} onPress={() => void allow()} />}
        <Button kind="secondary" label={say(texts.manual)} onPress={leave} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  scanner: { flex: 1, backgroundColor: colors.page },
  // Words stay readable over a white label.
  band: { gap: 16, paddingHorizontal: 16, paddingVertical: 12, backgroundColor: colors.scrim },
  header: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  frame: { width: 260, height: 260, marginVertical: 'auto', alignSelf: 'center', borderRadius: 16, borderWidth: 2, borderColor: colors.text },
  centred: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  dialog: { width: '90%', maxWidth: 400, gap: 16, padding: 20, borderRadius: 16, backgroundColor: colors.sheet },
});
