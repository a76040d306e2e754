import { ShownToast } from '@/components/overlays/ShownToast';
import { useIsModalOpen } from '@/components/ui/inside/modalStack';

/** An open dialog would cover the toast, so it shows the toast itself. */
export function CurrentToast() {
  return useIsModalOpen() ? null : <ShownToast />;
}
