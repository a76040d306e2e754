import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { firstText } from '@/lib/read';
import type { SiteRecord } from '@/stores/siteRecords';

/** The colours of these states in the list of sites. */
const states = {
  review: { label: 'home.pendingReview', color: '#f6ae49' },
  prepared: { label: 'home.building', color: '#1A92FF' },
} as const;

const read = (site: SiteRecord, ...fields: string[]) => firstText(...fields.map((field) => site[field])) || DEVICE_EMPTY_TEXT;

/** A site without data yet: one that the user has asked to join, or one that is being prepared. */
export function ApplyingSiteCard({ site, state = 'review' }: { site: SiteRecord; state?: keyof typeof states }) {
  const { t } = useTranslation();
  const { label: stateLabel, color } = states[state];
  const rows = [
    ['home.pvCapacity', read(site, 'photovoltaicCapacity')],
    ['home.batteryCapacity', read(site, 'storageCapacity')],
    ['home.siteAdministrator', read(site, 'adminName', 'administrator', 'ownerName', 'createByName', 'createBy', 'managerName', 'manager')],
    ['home.createTime', read(site, 'createDate')],
  ] as const;
  return (
    <View style={{ borderRadius: 16, borderWidth: 1, borderColor: color, overflow: 'hidden' }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12, padding: 14, backgroundColor: `${color}1A` }}>
        <Icon name="home-lightning-bolt-outline" size={36} color={color} />
        <View style={{ flex: 1 }}>
          <Text strong numberOfLines={1}>
            {read(site, 'homeName', 'containerName', 'familyName', 'name')}
          </Text>
          <View style={{ flexDirection: 'row', alignItems: 'center', gap: 4 }}>
            <Icon name="map-marker-outline" size={14} color={colors.quiet} />
            <Text kind="caption" tone="secondary" numberOfLines={1} flexShrink={1}>
              {read(site, 'addr')}
            </Text>
          </View>
        </View>
        <StatusPill text={t(stateLabel)} color={color} />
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
