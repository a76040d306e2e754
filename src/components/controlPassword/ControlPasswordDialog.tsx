/*
 * Shows the state of the control password gate as one of two dialogs and hands each user action
 * back through a callback, keeping no state of its own. A site with a password gets the field to
 * type it in; a site without one gets a prompt whose confirm button calls `onSetUp`.
 */
import { useTranslation } from 'react-i18next';
import { CodeDialog } from '../ui/CodeDialog';
import { ConfirmModal } from '../ui/ConfirmModal';
import type { GateState } from './gate';

type Props = {
  state: GateState;
  onType: (password: string) => void;
  onVerify: () => void;
  onSetUp: () => void;
  onCancel: () => void;
};

/** Asks for a site's control password, or leads to where it is set. */
export function ControlPasswordDialog({ state: { isOpen, mode, password, problem, isChecking }, onType, onVerify, onSetUp, onCancel }: Props) {
  const { t } = useTranslation('smartHome');
  // Both dialogs stay mounted, and this flag enters both open conditions with opposite signs, so
  // at most one is open at a time.
  const isUnset = mode === 'unset';
  return (
    <>
      <CodeDialog
        open={isOpen && !isUnset}
        title={t('控制密码验证')}
        hint={t('请输入控制密码后继续控制设备')}
        placeholder={t('请输入密码')}
        value={password}
        onChange={onType}
        error={problem}
        busy={isChecking}
        submitLabel={t(isChecking ? '验证中...' : '验证')}
        cancelLabel={t('取消')}
        onSubmit={onVerify}
        onClose={onCancel}
      />
      <ConfirmModal
        dataTarget={isOpen && isUnset ? mode : null}
        setDataTarget={onCancel}
        handleConfirm={onSetUp}
        title={t('未设置控制密码')}
        description={t('本站点还未设置控制密码，请先前往站点详情设置后再控制设备')}
        descriptionTextAlign="center"
        confirmText={t('去设置')}
      />
    </>
  );
}
