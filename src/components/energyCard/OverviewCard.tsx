/*
 * Lays out a card: a rounded box that clips its contents, a lighter band with icon, title,
 * subtitle and an element at the right, then the children in a padded body. The band is left out
 * when nothing calls for it, and the body's padding adapts. The title either shrinks to fit its
 * line or keeps a fixed size.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { DEVICE_V2_SURFACE_BG } from '@/components/devicePage/deviceColors';
import { CardSvg } from '@/components/ui/CardSvg';
import { Text } from '@/components/ui/Text';
import { CARD_TITLE_SIZE, FittingCardTitle } from './FittingCardTitle';

type Props = {
  title?: string;
  titleIcon?: ReactNode;
  /** Lets the title shrink to fit its line, down to this share of its size. */
  titleMinimumFontScale?: number;
  /**
   * Drawn inside the band, so it shows only together with a title, an icon or headerRight.
   */
  subtitle?: string;
  headerRight?: ReactNode;
  gap?: number;
  children?: ReactNode;
};

/** A card of the energy pages, with a band for its title. */
export function OverviewCard({ title, titleIcon, titleMinimumFontScale, subtitle, headerRight, gap = 14, children }: Props) {
  // An empty title counts as none, and a subtitle does not count. Without the band the body's top
  // padding is 18 instead of 13, like its other sides.
  const hasHeader = Boolean(title || titleIcon || headerRight);
  return (
    <View style={{ borderRadius: 16, overflow: 'hidden', backgroundColor: DEVICE_V2_SURFACE_BG }}>
      {hasHeader && (
        <View
          style={{
            minHeight: 52,
            flexDirection: 'row',
            alignItems: 'center',
            justifyContent: 'space-between',
            paddingHorizontal: 18,
            paddingVertical: 13,
            backgroundColor: 'rgba(255,255,255,0.08)',
          }}
        >
          {titleIcon ? <View style={{ flexShrink: 0, marginRight: 8 }}>{titleIcon}</View> : null}
          <View style={{ flex: 1, minWidth: 0, gap: 4 }}>
            {title && titleMinimumFontScale ? (
              <FittingCardTitle title={title} minimumSize={CARD_TITLE_SIZE * titleMinimumFontScale} />
            ) : title ? (
              <Text role="heading" aria-level={2} strong fontSize={CARD_TITLE_SIZE} lineHeight={24} numberOfLines={1}>
                {title}
              </Text>
            ) : null}
            {subtitle ? (
              <Text fontSize={12} lineHeight={18} color="#a8abb4">
                {subtitle}
              </Text>
            ) : null}
          </View>
          {headerRight}
        </View>
      )}
      <View style={{ padding: 18, paddingTop: hasHeader ? 13 : 18, gap }}>{children}</View>
      <CardSvg fillOpacity={0.04} />
    </View>
  );
}
