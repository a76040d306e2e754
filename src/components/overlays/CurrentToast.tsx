import { useIsModalOpen } from '../ui/inside/modalStack';
import { ShownToast } from './ToastCard';

/** An open dialog would cover the toast, so it shows the toast itself. */
export function CurrentToast() {
  return useIsModalOpen() ? null : <ShownToast />;
}
