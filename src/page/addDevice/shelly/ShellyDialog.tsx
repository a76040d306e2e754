/*
 * Turns the kind of Shelly trouble into the texts and buttons of one confirm dialog. The caller
 * owns the trouble and decides in its callbacks what confirming or cancelling leads to.
 */
import { useTranslation } from 'react-i18next';
import { ConfirmModal } from '@/components/ui/ConfirmModal';

/** What went wrong with a Shelly: the device could not be added, has to be set up anew, or its link was lost. */
export type ShellyTrouble = 'retryAdd' | 'manualSetup' | 'bleDisconnected';

type Props = { trouble: ShellyTrouble | null; onClose: () => void; onConfirm: (trouble: ShellyTrouble) => void; onCancel: (trouble: ShellyTrouble) => void };

export function ShellyDialog({ trouble, onClose, onConfirm, onCancel }: Props) {
  const { t } = useTranslation('smartHome');
  const texts = {
    retryAdd: { title: t('添加失败'), message: `${t('未能完成设备添加，请稍后重试')}\n${t('是否重试')}`, confirm: t('重试') },
    manualSetup: { title: t('设备配置未完成'), message: t('请让设备重新进入设置模式后重试'), confirm: t('确定') },
    bleDisconnected: { title: t('蓝牙连接已断开'), message: t('请尝试重新启动设备设置模式后重新连接'), confirm: t('重新连接') },
  };
  // With no trouble the retry texts stand in, so there is always an entry to take apart.
  const { title, message, confirm } = texts[trouble ?? 'retryAdd'];
  // A new set-up offers no cancel button. A lost link can't be dismissed by tapping beside the
  // dialog, since either button takes the user back to the network step.
  return (
    <ConfirmModal
      dataTarget={trouble}
      setDataTarget={onClose}
      title={title}
      description={message}
      descriptionMaxHeight={260}
      confirmText={confirm}
      hideCancel={trouble === 'manualSetup'}
      dismissOnOverlayPress={trouble !== 'bleDisconnected'}
      handleConfirm={onConfirm}
      onCancel={onCancel}
    />
  );
}
