/*
 * Asks for the camera, scans until a code arrives, and hands the caller a single outcome. The
 * component moves between three looks, all derived on each render from the camera access, the
 * user's answer and a failure flag: a request for access, the live scanner, and an explanation of
 * what went wrong. Both a scanned code and every way of leaving end in `report`, which lets only
 * the first result through.
 */
import { useImperativeHandle, useRef, useState, type Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/components/ui/Button';
import { Icon } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { getPageTexts } from '@/i18n/pageTexts';
import { colors } from '@/lib/colors';
import { CodeCamera, useCameraAccess } from '@/platform/scanner';
import type { QrScanResult } from '../host/results';

type ScanError = 'denied' | 'failed';

/**
 * Text keys by error; `none` serves both the request for access and the running scanner.
 */
const words = {
  none: ['hostDialogs.scan.title', 'hostDialogs.scan.description'],
  denied: ['hostDialogs.scan.deniedTitle', 'hostDialogs.scan.deniedDescription'],
  failed: ['hostDialogs.scan.failedTitle', 'hostDialogs.scan.failedDescription'],
} as const;

/**
 * Blank texts, texts over 2048 UTF-16 units and texts with control characters are turned down, so
 * "AB\n12" fails. Trimming serves the blank test only; the text is passed on with its outer
 * spaces.
 */
const isCode = (text: string) => text.trim() !== '' && text.length <= 2048 && !/[\u0000-\u001f\u007f]/.test(text);

type Props = {
  /** What the back key does. */
  ref?: Ref<() => void>;
  english?: boolean;
  onResult: (result: QrScanResult) => void;
};

/** Reads one code for the page, or says why there is none. */
export function QrScanModal({ ref, english = false, onResult }: Props) {
  const t = getPageTexts(english);
  const { top, bottom } = useSafeAreaInsets();
  const { state, ask } = useCameraAccess();
  const [asked, setAsked] = useState<'not yet' | 'asking' | 'answered'>('not yet');
  const [hasFailed, setFailed] = useState(false);
  // A ref changes at once, so a second code that arrives before the next render is already
  // stopped.
  const isReported = useRef(false);

  // Access that is missing on opening is not yet an error: the user first gets the button to allow
  // it. Only after the answer does `absent` become `failed`, and any other state but `granted`
  // become `denied`.
  const refusal: ScanError | null = asked === 'answered' && state !== 'granted' ? (state === 'absent' ? 'failed' : 'denied') : null;
  const error = hasFailed ? 'failed' : refusal;
  const isScanning = state === 'granted' && !error;

  function report(result: QrScanResult) {
    if (isReported.current) return;
    isReported.current = true;
    onResult(result);
  }
  // Leaving after an error reports that error; `cancelled` is left for a user who goes while
  // nothing is wrong.
  const leave = () => report({ outcome: error ?? 'cancelled' });
  // Without a dependency list the handle is renewed after each render, so the back key gets the
  // `leave` that knows the current error.
  useImperativeHandle(ref, () => leave);

  // A rejected request sets the failure flag, and `answered` follows either way, which ends the
  // busy state of the button.
  async function allow() {
    setAsked('asking');
    await ask().catch(() => setFailed(true));
    setAsked('answered');
  }

  const [heading, description] = words[error ?? 'none'];
  const close = <IconButton icon="close" label={t('hostDialogs.scan.close')} onPress={leave} />;
  const title = (
    <Text role="heading" aria-level={1} kind="title" flex={1}>
      {t(heading)}
    </Text>
  );
  // One unacceptable code or a camera failure sets `hasFailed`, which makes this false and removes
  // the camera. Nothing resets the flag, so scanning does not resume in this instance.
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
          <Text textAlign="center">{t('hostDialogs.scan.hint')}</Text>
          <Button kind="secondary" label={t('hostDialogs.scan.manual')} onPress={leave} />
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
        <Text tone="secondary">{t(description)}</Text>
        {!error && (
          <Button label={t(asked === 'asking' ? 'hostDialogs.scan.asking' : 'hostDialogs.scan.allow')} busy={asked === 'asking'} onPress={() => void allow()} />
        )}
        <Button kind="secondary" label={t('hostDialogs.scan.manual')} onPress={leave} />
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
