import { useTranslation } from 'react-i18next';
import { Pressable } from 'react-native';
import { useDebounced } from '@/hooks/navigation';
import { GradientPlusIcon } from './ui/GradientPlusIcon';

/** Leads to the set-up of a new device for the site. */
export function AddDeviceButton({ siteId }: { siteId: string }) {
  const { t } = useTranslation();
  const navigate = useDebounced();
  return (
    <Pressable
      role="button"
      aria-label={t('devices.addDevice.title')}
      hitSlop={9}
      onPress={() => navigate({ pathname: '/page/smartHome/addDevice', params: { siteId } })}
      style={({ pressed }) => ({ opacity: pressed ? 0.6 : 1 })}
    >
      <GradientPlusIcon />
    </Pressable>
  );
}
