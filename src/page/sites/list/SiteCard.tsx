/*
 * Draws one site as a pressable card with a header for picture, name, address and status, and a
 * lower part for its figures. The current site is set apart by a gradient header, a tinted body
 * and a coloured border. Values from the record go through a display helper before they are shown,
 * and the status goes through a lookup that also covers unknown values.
 */
import { memo } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { FittingText } from '@/components/ui/FittingText';
import { GradientFill } from '@/components/ui/GradientFill';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { toDeviceDisplayText } from '@/lib/displayText';
import type { SiteRecord } from '@/stores/siteRecords';
import { SitePicture } from './SitePicture';
import { getStatusMeta } from './siteStatus';

/**
 * The handler receives the site as an argument, so a list can pass the same function to all cards.
 * This lets memo skip cards whose site and isCurrent are unchanged.
 */
type Props = { site: SiteRecord; isCurrent: boolean; onPress: (site: SiteRecord) => void };

/** A site of the list: where it is, how it is, and how large. */
export const SiteCard = memo(function SiteCard({ site, isCurrent, onPress }: Props) {
  const { t } = useTranslation();
  const status = getStatusMeta(site.status);
  // An unknown status has no label but still has a colour, so the pill shows two dashes in grey.
  const statusText = status.label ? t(status.label) : '--';
  const name = toDeviceDisplayText(site.containerName);
  // Each pair holds a translation key and a value. The translation key is also the React key of
  // its row, so it must not occur twice.
  const figures = [
    ['home.pvCapacity', site.photovoltaicCapacity],
    ['home.batteryCapacity', site.storageCapacity],
    ['home.createTime', site.createDate],
  ] as const;
  // The border is transparent rather than absent on other cards, so the layout does not shift by
  // 1.5 when a card becomes current. The header has its own opaque layer, which leaves the tint
  // visible in the lower part only. Hidden overflow cuts the gradient off at the rounded corners.
  return (
    <Touchable
      aria-current={isCurrent}
      onPress={() => onPress(site)}
      style={{
        borderRadius: 16,
        borderWidth: 1.5,
        borderColor: isCurrent ? 'rgba(1,135,250,0.5)' : 'transparent',
        backgroundColor: isCurrent ? 'rgba(1,135,250,0.1)' : colors.card,
        overflow: 'hidden',
      }}
    >
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 14, paddingVertical: 10, backgroundColor: colors.card }}>
        {isCurrent && <GradientFill from="#0070D8" to="#01AEE8" direction="right" />}
        <View>
          <SitePicture />
        </View>
        <View style={{ flex: 1, gap: 2 }}>
          <FittingText strong fontSize={16} minimumFontSize={12} numberOfLines={2} color={isCurrent ? colors.text : '$label'}>
            {name}
          </FittingText>
          <View style={{ flexDirection: 'row', alignItems: 'center', gap: 4 }}>
            <Icon name="map-marker-outline" size={14} color={isCurrent ? colors.text : colors.quiet} />
            <Text kind="caption" tone="secondary" color={isCurrent ? colors.text : undefined} numberOfLines={1} flexShrink={1}>
              {toDeviceDisplayText(site.addr)}
            </Text>
          </View>
        </View>
        <StatusPill text={statusText} color={isCurrent ? colors.text : status.color} />
      </View>
      <View style={{ gap: 4, paddingHorizontal: 14, paddingVertical: 10 }}>
        {figures.map(([label, value]) => (
          <View key={label} style={{ flexDirection: 'row', justifyContent: 'space-between', gap: 12 }}>
            <Text kind="label" tone="secondary">
              {t(label)}
            </Text>
            <Text kind="label" figures textAlign="right" flexShrink={1}>
              {toDeviceDisplayText(value)}
            </Text>
          </View>
        ))}
      </View>
    </Touchable>
  );
});
