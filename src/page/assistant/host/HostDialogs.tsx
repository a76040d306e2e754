/*
 * Draws the dialog that the page host has set, one at a time, and passes its outcome to the host
 * together with the request's id. The camera preview is returned by itself, while the scans and
 * the charger's set-up share one modal layer, which is closed when there is no dialog.
 */
import { useRef, type Ref } from 'react';
import { CameraPreviewModal, type CameraPreviewHandle } from '@/page/assistant/dialogs/CameraPreviewModal';
import { ModalLayer } from '@/components/ui/ModalLayer';
import { ChargerBluetoothModal } from '../dialogs/ChargerBluetoothModal';
import { ChargerProvisioningModal } from '../dialogs/ChargerProvisioningModal';
import { QrScanModal } from '../dialogs/QrScanModal';
import type { HostDialog, PageHost } from './pageHost';

type Props = {
  dialog: HostDialog | null;
  host: PageHost;
  camera: Ref<CameraPreviewHandle>;
  english: boolean;
  sourceUrl: string;
  accessToken: string;
};

/** What the page has asked the app to show; each request gets a dialog of its own. */
export function HostDialogs({ dialog, host, camera, english, sourceUrl, accessToken }: Props) {
  // The open dialog puts its own way of leaving in here. A close request for the layer is passed
  // on to it, so the dialog can still report its outcome; without a dialog nothing happens.
  const leave = useRef<() => void>(null);
  if (dialog?.kind === 'camera') {
    // Taken out as constants, so the callbacks keep the id of the request they were made for.
    const { id, target } = dialog;
    return (
      <CameraPreviewModal
        key={id}
        ref={camera}
        target={target}
        english={english}
        onOpened={() => host.cameraOpened(id)}
        onClose={() => host.cameraClosed(id)}
      />
    );
  }
  // One ref is enough for three dialogs, since at most one of them is mounted.
  const own = { ref: leave, english };
  return (
    <ModalLayer open={dialog !== null} dismissOnOverlayPress={false} onRequestClose={() => leave.current?.()}>
      {dialog?.kind === 'qr' && <QrScanModal {...own} key={dialog.id} onResult={(result) => host.takeScan(dialog.id, result)} />}
      {dialog?.kind === 'bluetooth' && <ChargerBluetoothModal {...own} key={dialog.id} onResult={(result) => host.takeScan(dialog.id, result)} />}
      {dialog?.kind === 'provisioning' && (
        <ChargerProvisioningModal
          {...own}
          key={dialog.id}
          request={dialog.request}
          signal={dialog.signal}
          sourceUrl={sourceUrl}
          accessToken={accessToken}
          onResult={(result) => host.takeProvisioning(dialog.id, result)}
          onWriteStarted={() => host.provisioningWriteStarted(dialog.id)}
        />
      )}
    </ModalLayer>
  );
}
