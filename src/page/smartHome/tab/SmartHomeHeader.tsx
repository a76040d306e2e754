import { useTranslation } from 'react-i18next';
import { AddDeviceButton } from '@/components/AddDeviceButton';
import { SiteHeader } from '@/components/SiteHeader';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { useNavigateOnce } from '@/hooks/navigation';

/** Which home this is, with the ways to the others, to what its scenes did and to a new device. */
export function SmartHomeHeader({ name, ...place }: { name: string; siteId: string; roomId?: string }) {
  const { t } = useTranslation('smartHome');
  const { t: say } = useTranslation();
  const navigate = useNavigateOnce();
  return (
    <>
      <SiteHeader name={name}>
        <IconButton icon="clipboard-text-clock-outline" label={say('scene.sceneExecuteLog')} size={26} onPress={() => navigate('/page/scene/scene-log')} />
        <AddDeviceButton {...place} />
      </SiteHeader>
      <Text kind="label" tone="secondary" paddingHorizontal={16} paddingBottom={12}>
        {t('欢迎回家')}
      </Text>
    </>
  );
}
