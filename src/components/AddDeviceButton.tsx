import { useTranslation } from 'react-i18next';
import { useDebounced } from '@/hooks/navigation';
import { GradientPlusIcon } from './ui/GradientPlusIcon';
import { Touchable } from './ui/Touchable';

/** Leads to the set-up of a new device for the site. */
export function AddDeviceButton({ siteId }: { siteId: string }) {
  const { t } = useTranslation();
  const navigate = useDebounced();
  return (
    <Touchable label={t('devices.addDevice.title')} size={26} onPress={() => navigate({ pathname: '/page/smartHome/addDevice', params: { siteId } })}>
      <GradientPlusIcon />
    </Touchable>
  );
}
