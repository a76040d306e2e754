import { useEffect, useState } from 'react';
import { ConfirmDialog } from '@/components/ui/ConfirmDialog';
import { onSignOut } from '@/stores/auth';
import { onAppEvent, type GlobalConfirmRequest } from '@/stores/events';

/** The one dialog behind `showAlert` and `showConfirm`; the last request wins. */
export function GlobalConfirm() {
  const [asked, setAsked] = useState<{ number: number; visible: boolean; request: GlobalConfirmRequest }>({ number: 0, visible: false, request: {} });
  useEffect(() => onAppEvent('global_confirm', (request) => setAsked(({ number }) => ({ number: number + 1, visible: true, request }))), []);
  // What was asked of one user is nobody else's to answer.
  useEffect(() => onSignOut(() => setAsked({ number: 0, visible: false, request: {} })), []);

  if (asked.number === 0) return null;
  const { title = '', message, showCancel, confirmText, cancelText, danger, dismissible, onConfirm, onCancel } = asked.request;
  const closeThen = (action?: () => void) => () => {
    setAsked((current) => ({ ...current, visible: false }));
    action?.();
  };
  return (
    <ConfirmDialog
      key={asked.number}
      visible={asked.visible}
      title={title}
      message={message}
      showCancel={showCancel !== false}
      confirmText={confirmText}
      cancelText={cancelText}
      danger={danger}
      dismissOnOverlayPress={dismissible}
      onConfirm={closeThen(onConfirm)}
      onCancel={closeThen(onCancel)}
    />
  );
}
