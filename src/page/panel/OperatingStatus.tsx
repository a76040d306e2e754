/*
 * Stacks the panel's operating sections one under another and feeds each of them. The indicators,
 * ports and contacts queries come in from the caller, while the strategies and the latest switch
 * are queried here by panel id. The latest switch has a card of its own, which shows when it
 * happened and the strategies before and after it.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { GradientMaterialIcon } from '@/components/energyCard/GradientMaterialIcon';
import { PanelCard } from '@/components/panel/PanelCard';
import { PanelRequestState } from '@/components/panel/PanelRequestState';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { toDeviceDisplayText, DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { formatYmdHmsFromTs } from '@/lib/siteTime';
import { panelNumber } from '@/models/panel/panel';
import { usePanelLatestSwitch, usePanelStrategies, type PanelId, type usePanelIndicators } from '@/queries/panel';
import { useSiteStore } from '@/stores/site';
import type { PanelLive } from './PanelCircuit';
import { PanelMonitoring } from './PanelMonitoring';
import { PanelOperatingCard } from './PanelOperatingCard';
import { PanelWorkPaths } from './PanelWorkPaths';

type Props = PanelLive & { panel: PanelId; indicators: ReturnType<typeof usePanelIndicators> };

/** How the panel runs: its strategy, its contactors, and the power at each port. */
export function OperatingStatus({ panel, indicators, ...live }: Props) {
  // Only the data is taken, not the request state. While strategies is undefined the operating
  // card still renders and just leaves out the description.
  const { data: strategies } = usePanelStrategies(panel);
  return (
    <>
      <PanelOperatingCard indicators={indicators} strategies={strategies} panel={panel} />
      <PanelWorkPaths {...live} />
      <LatestChange panel={panel} />
      <PanelMonitoring {...live} />
    </>
  );
}

/**
 * Runs its own query, so its waiting, failing and empty states stay inside this card and do not
 * hold up the sections around it.
 */
function LatestChange({ panel }: { panel: PanelId }) {
  const { t } = useTranslation();
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  const latest = usePanelLatestSwitch(panel);
  // A timestamp that is missing or 0 is falsy in the check below and shows the empty text, so 0 is
  // never printed as a date in 1970.
  const time = panelNumber(latest.data?.timestamp);
  return (
    <View style={{ gap: 12 }}>
      <Text role="heading" aria-level={2} strong>
        {t('device-v2.smartPanel.lastStrategyChange')}
      </Text>
      <PanelCard>
        <PanelRequestState query={latest} empty={!latest.data} minHeight={116}>
          <View style={{ gap: 16, padding: 16 }}>
            <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
              <GradientMaterialIcon name="clock-outline" size={16} />
              <Text kind="label" figures tone="secondary">
                {time ? formatYmdHmsFromTs(time, siteTimezone) : DEVICE_EMPTY_TEXT}
              </Text>
            </View>
            <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
              <Side label={t('device-v2.smartPanel.previousStrategy')}>{toDeviceDisplayText(latest.data?.from)}</Side>
              <Icon name="arrow-right" size={22} color="#C4CAD4" />
              <Side label={t('device-v2.smartPanel.currentStrategy')} color="#36C763">
                {toDeviceDisplayText(latest.data?.to)}
              </Side>
            </View>
          </View>
        </PanelRequestState>
      </PanelCard>
    </View>
  );
}

/**
 * Both sides take flex 1, so they share the width equally and the arrow between them stays in the
 * middle however long either name is.
 */
const Side = ({ label, color = colors.text, children }: { label: string; color?: string; children: ReactNode }) => (
  <View style={{ flex: 1, alignItems: 'center', gap: 4 }}>
    <Text kind="caption" tone="secondary">
      {label}
    </Text>
    <Text strong color={color} textAlign="center">
      {children}
    </Text>
  </View>
);
