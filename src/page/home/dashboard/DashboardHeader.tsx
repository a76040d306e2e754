/*
 * Supplies the parts of the dashboard that stand above the house: the site's header with its
 * buttons, the pills for run status and work mode, and the strip of prices. They hold no state and
 * fetch nothing for the site's figures themselves; the screen passes in values and tells whether
 * they are still awaited. Missing values are handled here, by a placeholder, a fallback look or no
 * output at all.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { AddDeviceButton } from '@/components/AddDeviceButton';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { MessageButton } from '@/components/MessageButton';
import { SiteHeader } from '@/components/SiteHeader';
import { Icon } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { toText } from '@/lib/text';
import type { HomeFixElePrice } from '@/services/api/home';
import { AwaitedText } from '../AwaitedText';

/**
 * Looked up by the status as text, so the number 1 and the text '1' find the same look.
 */
const statusLooks: Record<string, { label: string; color: string }> = {
  '-1': { label: 'home.runStatus.fault', color: colors.bad },
  1: { label: 'home.runStatus.online', color: colors.good },
  0: { label: 'home.runStatus.offline', color: '#8A97A8' },
};
/**
 * Stands in for a status that is missing or has no entry above, so the pill still has words and a
 * colour.
 */
const unknown = { label: 'home.runStatus.unknown', color: '#9AA0A6' };

export function DashboardHeader({ siteId, siteName, onMenu }: { siteId: string; siteName: string; onMenu: () => void }) {
  const { t } = useTranslation();
  return (
    <SiteHeader name={siteName}>
      <MessageButton />
      <AddDeviceButton siteId={siteId} />
      <IconButton icon="dots-horizontal" label={t('common.more')} size={26} onPress={onMenu} />
    </SiteHeader>
  );
}

/**
 * `isAwaited` concerns the run status alone. The work mode has its own source, so its pill can
 * show beside the placeholder, and an empty name leaves it out.
 */
export function StatusPills({ status, isAwaited, workMode }: { status: unknown; isAwaited: boolean; workMode: string }) {
  const { t } = useTranslation();
  const { label, color } = statusLooks[toText(status)] ?? unknown;
  return (
    <View style={{ flexDirection: 'row', gap: 8, flexShrink: 1 }}>
      {isAwaited ? (
        <AwaitedText isPill width={80} height={24} />
      ) : (
        <StatusPill text={t(label)} color={color} startAdornment={<Icon name="shield-check-outline" size={14} color={color} />} />
      )}
      {workMode ? <StatusPill text={workMode} color={colors.chosen} startAdornment={<Icon name="leaf" size={14} color={colors.chosen} />} /> : null}
    </View>
  );
}

type PriceProps = { price: HomeFixElePrice | undefined; isAwaited: boolean; onPress: () => void };

/** What a unit costs and earns; nothing unless both prices are known. Its place is kept until then, so that the house below stays where it is. */
export function PriceStrip({ price, isAwaited, onPress }: PriceProps) {
  const { t } = useTranslation();
  // The price may come under any of three names, and the first that is neither null nor undefined
  // wins. An empty text therefore ends the search too, as `??` doesn't pass over it.
  const buy = toText(price?.buyPrice ?? price?.purchasePrice ?? price?.buyElePrice);
  const sell = toText(price?.sellPrice ?? price?.salePrice ?? price?.sellElePrice);
  const unit = toText(price?.unit);
  // Must come before the check for missing prices, which would otherwise drop the strip during
  // loading and let the house jump once the prices arrive.
  if (isAwaited) return <View style={{ height: 44 }} />;
  // These are texts, so a price of 0 counts as known: '0' is truthy, where the number would not
  // be.
  if (!buy || !sell) return null;
  return (
    <Touchable
      testID="home-ele-price-entry"
      onPress={onPress}
      style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-start', gap: 6, paddingHorizontal: 16 }}
    >
      <Text kind="caption" figures tone="secondary" flexShrink={1}>
        {`${t('stats.purchase')} `}
        <Text kind="caption" strong figures color={colors.good}>
          {buy}
        </Text>
        {` / ${t('stats.sell')} `}
        <Text kind="caption" strong figures color={colors.chosen}>
          {sell}
        </Text>
        {unit && ` ${unit}`}
      </Text>
      <Icon name="chevron-right" size={18} color={colors.quiet} />
    </Touchable>
  );
}
