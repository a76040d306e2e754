import { useTranslation } from 'react-i18next';
import { useDebounced } from '@/hooks/navigation';
import { GradientPlusIcon } from './ui/GradientPlusIcon';
import { Touchable } from './ui/Touchable';

/** Leads to the set-up of a new device for the site, or for one of its rooms. */
export function AddDeviceButton({ siteId, roomId }: { siteId: string; roomId?: string }) {
  const { t } = useTranslation('smartHome');
  const navigate = useDebounced();
  return (
    <Touchable
      label={t('添加设备')}
      size={26}
      onPress={() => navigate({ pathname: '/page/smartHome/addDevice', params: { siteId, ...(roomId && { roomId }) } })}
    >
      <GradientPlusIcon />
    </Touchable>
  );
}
