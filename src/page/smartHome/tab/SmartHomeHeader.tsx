import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AddDeviceButton } from '@/components/AddDeviceButton';
import { SiteButton } from '@/components/SiteButton';
import { colors } from '@/components/ui/colors';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { useNavigateOnce } from '@/hooks/navigation';

/** Which home this is, with the ways to the others, to what its scenes did and to a new device. */
export function SmartHomeHeader({ name, ...place }: { name: string; siteId: string; roomId?: string }) {
  const { t } = useTranslation('smartHome');
  const { t: say } = useTranslation();
  const { top } = useSafeAreaInsets();
  const navigate = useNavigateOnce();
  return (
    <View
      style={{
        paddingTop: top + 8,
        paddingHorizontal: 16,
        paddingBottom: 14,
        borderBottomLeftRadius: 20,
        borderBottomRightRadius: 20,
        backgroundColor: colors.card,
      }}
    >
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 18 }}>
        <SiteButton name={name} />
        <IconButton icon="clipboard-text-clock-outline" label={say('scene.sceneExecuteLog')} onPress={() => navigate('/page/scene/scene-log')} />
        <AddDeviceButton {...place} />
      </View>
      <Text kind="label" tone="secondary">
        {t('欢迎回家')}
      </Text>
    </View>
  );
}
