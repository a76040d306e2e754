import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { toText } from '@/lib/text';
import type { SiteRecord } from '@/stores/siteRecords';

const AMBER = '#f6ae49';

const firstText = (site: SiteRecord, ...fields: string[]) => fields.map((field) => toText(site[field])).find(Boolean) ?? '--';

/** A site that the user has asked to join. */
export function ApplyingSiteCard({ site }: { site: SiteRecord }) {
  const { t } = useTranslation();
  const rows = [
    ['home.pvCapacity', firstText(site, 'photovoltaicCapacity')],
    ['home.batteryCapacity', firstText(site, 'storageCapacity')],
    ['home.siteAdministrator', firstText(site, 'adminName', 'administrator', 'ownerName', 'createByName', 'createBy', 'managerName', 'manager')],
    ['home.createTime', firstText(site, 'createDate')],
  ] as const;
  return (
    <View style={{ borderRadius: 16, borderWidth: 1, borderColor: AMBER, overflow: 'hidden' }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12, padding: 14, backgroundColor: 'rgba(246,174,73,0.1)' }}>
        <Icon name="home-lightning-bolt-outline" size={36} color={AMBER} />
        <View style={{ flex: 1 }}>
          <Text strong numberOfLines={1}>
            {firstText(site, 'homeName', 'containerName', 'familyName', 'name')}
          </Text>
          <View style={{ flexDirection: 'row', alignItems: 'center', gap: 4 }}>
            <Icon name="map-marker-outline" size={14} color="#8E96A3" />
            <Text kind="caption" tone="secondary" numberOfLines={1} flexShrink={1}>
              {firstText(site, 'addr')}
            </Text>
          </View>
        </View>
        <StatusPill text={t('home.pendingReview')} color={AMBER} />
      </View>
      <View style={{ gap: 8, padding: 14 }}>
        {rows.map(([label, value]) => (
          <View key={label} style={{ flexDirection: 'row', justifyContent: 'space-between', gap: 12 }}>
            <Text kind="label" tone="secondary">
              {t(label)}
            </Text>
            <Text kind="label" figures flexShrink={1} textAlign="right">
              {value}
            </Text>
          </View>
        ))}
      </View>
    </View>
  );
}
