import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AddDeviceButton } from '@/components/AddDeviceButton';
import { MessageButton } from '@/components/MessageButton';
import { useNavigateOnce } from '@/hooks/navigation';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';

export function EnergyHeader({ siteId, siteName }: { siteId: string; siteName: string }) {
  const { t } = useTranslation();
  const { top } = useSafeAreaInsets();
  const navigate = useNavigateOnce();
  const name = siteName || t('device-v2.selectFamily');
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: 18,
        minHeight: 56 + top,
        paddingTop: top,
        paddingHorizontal: 18,
        borderBottomLeftRadius: 16,
        borderBottomRightRadius: 16,
        backgroundColor: 'rgba(21,23,29,0.72)',
      }}
    >
      <Touchable
        label={name}
        onPress={() => navigate('/page/home')}
        style={{ flexDirection: 'row', alignItems: 'center', gap: 4, maxWidth: 220, flexShrink: 1 }}
      >
        <Text strong fontSize={18} lineHeight={24} numberOfLines={1} flexShrink={1}>
          {name}
        </Text>
        <Icon name="chevron-down" size={22} color="#4da3ff" />
      </Touchable>
      <View style={{ flex: 1 }} />
      <MessageButton />
      <AddDeviceButton siteId={siteId} />
    </View>
  );
}
