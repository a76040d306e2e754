/*
 * Asks for consent before a recording is saved, and stays a plain view of its props: the caller
 * opens it, starts the download and closes it again. While a download runs, the button changes its
 * words and is disabled, so the same press can't start a second one.
 */
import { useTranslation } from 'react-i18next';
import { AppSheet } from '@/components/ui/AppSheet';
import { ChoiceButtons } from '@/components/ui/ChoiceButtons';
import { DialogTitle } from '@/components/ui/DialogTitle';
import { Text } from '@/components/ui/Text';

/**
 * Continuing does not close the sheet by itself; it stays until the caller sets open to false.
 */
type Props = { open: boolean; onClose: () => void; isDownloading: boolean; onContinue: () => void };

/** Recordings show people: whoever saves one is asked first. */
export function DownloadSheet({ open, onClose, isDownloading, onContinue }: Props) {
  const { t } = useTranslation();
  return (
    <AppSheet modal open={open} onOpenChange={(isOpen) => !isOpen && onClose()}>
      <AppSheet.Frame style={{ gap: 12 }}>
        <DialogTitle>{t('privacy.confirmTitle')}</DialogTitle>
        <Text kind="label" tone="secondary">
          {t('privacy.deviceActionsConfirmMessage')}
        </Text>
        <ChoiceButtons
          label={t(isDownloading ? 'devices.cameraDownload.downloadingBtn' : 'common.continue')}
          disabled={isDownloading}
          onPress={onContinue}
          onCancel={onClose}
        />
      </AppSheet.Frame>
    </AppSheet>
  );
}
