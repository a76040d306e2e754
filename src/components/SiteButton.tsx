import { useTranslation } from 'react-i18next';
import { useNavigateOnce } from '@/hooks/navigation';
import { Icon } from './ui/Icon';
import { Text } from './ui/Text';
import { Touchable } from './ui/Touchable';

/** Names the site that a tab shows, and leads to the others. */
export function SiteButton({ name }: { name: string }) {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const text = name || t('common.selectSite');
  return (
    <Touchable
      label={text}
      onPress={() => navigate('/page/home')}
      style={{ flexShrink: 1, maxWidth: 220, marginRight: 'auto', flexDirection: 'row', alignItems: 'center', gap: 4 }}
    >
      <Text strong fontSize={18} lineHeight={24} numberOfLines={1} flexShrink={1}>
        {text}
      </Text>
      <Icon name="chevron-down" size={22} color="#4da3ff" />
    </Touchable>
  );
}
