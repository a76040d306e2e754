import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { colors } from '@/lib/colors';
import { Icon } from '../ui/Icon';
import { IconButton } from '../ui/IconButton';
import { Text } from '../ui/Text';
import type { FoundDevice } from './deviceSearch';

/** Names the device that gets the password: anybody nearby can offer the same service. */
export function ConnectedDevice({ device: { id, name }, onBack }: { device: FoundDevice; onBack?: () => void }) {
  const { t } = useTranslation('smartHome');
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
      {onBack && <IconButton icon="arrow-left" label={t('返回扫描')} onPress={onBack} />}
      <Icon name="bluetooth" size={22} color={colors.good} />
      <View style={{ flex: 1 }}>
        <Text strong numberOfLines={1}>
          {`${t('已连接')} ${name.trim() || id}`}
        </Text>
        <Text kind="caption" tone="secondary" numberOfLines={1}>
          {id}
        </Text>
      </View>
    </View>
  );
}
