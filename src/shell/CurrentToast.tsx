import { useIsModalOpen } from '@/components/ui/modalStack';
import { ShownToast } from '@/components/ui/ShownToast';

/** An open dialog would cover the toast, so it shows the toast itself. */
export function CurrentToast() {
  return useIsModalOpen() ? null : <ShownToast />;
}
