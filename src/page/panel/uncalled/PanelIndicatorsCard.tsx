/*
 * Lists cost and power for each device indicator as small wrapping cards. The raw data is turned
 * into ready entries by listPanelIndicators, and Indicator only chooses name, width and arrow for
 * each, with Line setting a label against its value.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { OverviewCard } from '@/components/energyCard/OverviewCard';
import { PanelCard } from '@/components/panel/PanelCard';
import { PanelRequestState } from '@/components/panel/PanelRequestState';
import { FittingText } from '@/components/ui/FittingText';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import type { PanelIndicators } from '@/models/panel/panel';
import { listPanelIndicators, type PanelIndicator } from './indicators';

/** What each kind of device costs, and its power. */
export function PanelIndicatorsCard({ data, loading = false }: { data?: PanelIndicators | null; loading?: boolean }) {
  const { t } = useTranslation();
  // Called even without data, and the empty state hangs on the resulting list rather than on data
  // itself. Loading counts only while there is no data, so a refresh leaves the present cards
  // standing.
  const indicators = listPanelIndicators(data);
  return (
    <OverviewCard gap={12} title={t('device-v2.smartPanel.current.indicators')}>
      <PanelRequestState query={{ state: loading && !data ? 'loading' : 'ready' }} empty={indicators.length === 0}>
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 12 }}>
          {indicators.map((indicator) => (
            <Indicator key={indicator.id} {...indicator} />
          ))}
        </View>
      </PanelRequestState>
    </OverviewCard>
  );
}

/**
 * A pv card takes the full width; others take 48%, so two fit in a row with 4% between them. The
 * arrow has three cases: up for true, down for false, and none when isUp is undefined, which is
 * why it isn't tested for being falsy.
 */
function Indicator({ type, name, cost, costUnit, power, powerUnit, isUp }: PanelIndicator) {
  const { t } = useTranslation();
  // Shown only if the indicator has no name of its own. The type "chargingPile" finds its word
  // under the key "vtx"; other types are their own key, and a missing type gives the placeholder.
  const typeName = type ? t(`device-v2.smartPanel.current.nodes.${type === 'chargingPile' ? 'vtx' : type}`) : DEVICE_EMPTY_TEXT;
  return (
    <PanelCard style={{ width: type === 'pv' ? '100%' : '48%' }}>
      <View style={{ gap: 8, padding: 12 }}>
        <View style={{ minHeight: 24, flexDirection: 'row', alignItems: 'center', gap: 4 }}>
          <Text strong fontSize={15} lineHeight={20} flex={1}>
            {name || typeName}
          </Text>
          {isUp !== undefined && <Icon name={isUp ? 'arrow-up' : 'arrow-down'} size={20} color={isUp ? '#36C763' : '#F04444'} />}
        </View>
        <Line label={t('device-v2.smartPanel.current.cost')}>
          <Text kind="caption" tone="secondary">{`${costUnit} `}</Text>
          {cost}
        </Line>
        <View style={{ height: 1, backgroundColor: colors.line }} />
        <Line label={t('device-v2.smartPanel.metrics.power')}>{`${power} ${powerUnit}`}</Line>
      </View>
    </PanelCard>
  );
}

/**
 * Takes nodes and not just a string, because the cost line puts its unit as a smaller caption
 * inside the same fitted text. The value fills the remaining width and shrinks to size 11 at the
 * least.
 */
const Line = ({ label, children }: { label: string; children: ReactNode }) => (
  <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
    <Text kind="caption" tone="secondary">
      {label}
    </Text>
    <FittingText strong figures fontSize={16} minimumFontSize={11} lineHeight={22} flex={1} textAlign="right">
      {children}
    </FittingText>
  </View>
);
