import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Modal, View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { DialogTitle } from '@/components/ui/DialogTitle';
import { Text } from '@/components/ui/Text';
import { useDebouncedCallback } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { openLink } from '@/platform/links';

/** The page may open at once: a double tap must not open it twice. */
const SECOND_PRESS_MS = 1000;

/** This version may no longer be used: the only way on is the download page. */
export function AndroidForceUpdateDialog({ downloadUrl, onShow }: { downloadUrl: string; onShow?: () => void }) {
  const { t } = useTranslation();
  const [isOpening, setOpening] = useState(false);
  const [hasFailed, setFailed] = useState(false);
  const isMounted = useRef(true);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);

  const press = useDebouncedCallback(() => void open(), SECOND_PRESS_MS);

  async function open() {
    setOpening(true);
    setFailed(false);
    const failed = await openLink(downloadUrl).then(
      () => false,
      () => true,
    );
    if (!isMounted.current) return;
    setFailed(failed);
    setOpening(false);
  }

  return (
    <Modal visible transparent animationType="fade" statusBarTranslucent onShow={onShow} onRequestClose={() => {}}>
      <View style={{ flex: 1, justifyContent: 'center', padding: 24, backgroundColor: 'rgba(0,0,0,0.92)' }}>
        <View role="alertdialog" aria-modal style={{ gap: 16, padding: 24, borderRadius: 16, backgroundColor: colors.sheet }}>
          <DialogTitle>{t('about.forceUpdateTitle')}</DialogTitle>
          <Text tone="secondary" textAlign="center">
            {t('about.forceUpdateMessage')}
          </Text>
          {hasFailed && (
            <Text role="alert" kind="label" tone="danger" textAlign="center">
              {t('about.openUpdateFailed')}
            </Text>
          )}
          <Button label={t('about.forceUpdateButton')} busy={isOpening} onPress={press} />
        </View>
      </View>
    </Modal>
  );
}
