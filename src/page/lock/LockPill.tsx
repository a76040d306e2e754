/*
 * Turns a lock status into a pill whose colour and words come from `getStatusLook`. A look without
 * a text key shows the empty text, and status 1 alone gets the open padlock; every other value,
 * undefined included, gets the closed one.
 */
import { useTranslation } from 'react-i18next';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { Icon } from '@/components/ui/Icon';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import type { DoorLockStatus } from '@/models/lock/lockEvents';
import { getStatusLook } from './lockLooks';

/** Whether the door is locked; two dashes while nobody knows. */
export function LockPill({ status }: { status: DoorLockStatus | undefined }) {
  const { t } = useTranslation('smartHome');
  const { textKey, color } = getStatusLook(status);
  return (
    <StatusPill
      color={color}
      text={textKey ? t(textKey) : DEVICE_EMPTY_TEXT}
      startAdornment={<Icon name={status === 1 ? 'lock-open-outline' : 'lock-outline'} size={14} color={color} />}
    />
  );
}
