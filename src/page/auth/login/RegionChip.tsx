import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useDebounced } from '@/hooks/navigation';
import { ensureApiBaseUrlReady, getApiBaseUrl, SERVER_AREA_LIST } from '@/services/serverArea';
import { getRegionLabel } from '../region/regionViewModel';
import { getLoginRegionEntry } from './loginRules';

/** Shows the chosen server area and language, and opens the page that changes them. */
export function RegionChip({ disabled }: { disabled: boolean }) {
  const { t, i18n } = useTranslation();
  const navigate = useDebounced();
  const [baseUrl, setBaseUrl] = useState(getApiBaseUrl);

  useFocusEffect(
    useCallback(() => {
      let isFocused = true;
      void ensureApiBaseUrlReady().then(() => isFocused && setBaseUrl(getApiBaseUrl()));
      return () => {
        isFocused = false;
      };
    }, []),
  );

  const area = getRegionLabel(SERVER_AREA_LIST, baseUrl, (code) => t(`regions.${code}`, code));
  const { label, route } = getLoginRegionEntry(area || t('regions.AS'), i18n.language);
  return (
    <Touchable
      label={label}
      disabled={disabled}
      onPress={() => navigate(route)}
      style={{
        alignSelf: 'flex-end',
        minHeight: 44,
        maxWidth: '100%',
        flexDirection: 'row',
        alignItems: 'center',
        gap: 6,
        paddingHorizontal: 14,
        borderRadius: 999,
        backgroundColor: 'rgba(20,28,40,0.55)',
      }}
    >
      <Icon name="map-marker-outline" size={18} />
      <Text kind="label" numberOfLines={1} flexShrink={1}>
        {label}
      </Text>
      <Icon name="chevron-down" size={18} />
    </Touchable>
  );
}
