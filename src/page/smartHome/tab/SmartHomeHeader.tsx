import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors } from '@/components/ui/colors';
import { GradientPlusIcon } from '@/components/ui/GradientPlusIcon';
import { Icon } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useNavigateOnce } from '@/hooks/navigation';

const PLUS = 26;

/** Which home this is, with the ways to the others, to what its scenes did and to a new device. */
export function SmartHomeHeader({ name, onAdd }: { name: string; onAdd: () => void }) {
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
        <Touchable
          label={name || say('device-v2.selectFamily')}
          onPress={() => navigate('/page/home')}
          style={{ flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-start', gap: 4 }}
        >
          <Text kind="title" numberOfLines={1} flexShrink={1}>
            {name || say('device-v2.selectFamily')}
          </Text>
          <Icon name="chevron-down" size={22} />
        </Touchable>
        <IconButton icon="clipboard-text-clock-outline" label={say('scene.sceneExecuteLog')} onPress={() => navigate('/page/scene/scene-log')} />
        <Touchable label={t('添加设备')} size={PLUS} onPress={onAdd}>
          <GradientPlusIcon size={PLUS} />
        </Touchable>
      </View>
      <Text kind="label" tone="secondary">
        {t('欢迎回家')}
      </Text>
    </View>
  );
}
