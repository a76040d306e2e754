import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useNavigateOnce } from '@/hooks/navigation';
import { Icon } from './ui/Icon';
import { Text } from './ui/Text';
import { Touchable } from './ui/Touchable';

/** The head of a site's tabs: which site this is, the way to the others, and at the end what can be done. */
export function SiteHeader({ name, children }: { name: string; children: ReactNode }) {
  const { t } = useTranslation();
  const { top } = useSafeAreaInsets();
  const navigate = useNavigateOnce();
  const text = name || t('common.selectSite');
  return (
    <View style={{ minHeight: 50 + top, flexDirection: 'row', alignItems: 'center', gap: 18, paddingTop: top, paddingHorizontal: 16 }}>
      <Touchable
        label={text}
        onPress={() => navigate('/page/home')}
        style={{ flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-start', gap: 4 }}
      >
        <Text kind="title" numberOfLines={1} flexShrink={1}>
          {text}
        </Text>
        <Icon name="chevron-down" size={22} />
      </Touchable>
      {children}
    </View>
  );
}
