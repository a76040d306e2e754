/*
 * Decides from the device categories which live cards a site gets, and feeds them.
 * useEnergyOverview supplies the run status, alarm count and animation flag, plus the kick that
 * charger cards get as their status callback when the site has flow devices. A smart panel brings
 * its own section, which takes the place of the ordinary flow card. The monitor's period lives in
 * this component and starts at 'day' on each mount, while the statistics period is kept in the
 * site store.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { PanelOverviewSection } from './PanelOverviewSection';
import { Empty } from '@/components/ui/Empty';
import { toText } from '@/lib/text';
import type { DeviceCategory, DeviceOverviewItem } from '@/models/energyDevices/deviceOverview';
import type { EnergyOverviewPeriod } from '@/models/statistics/generation';
import { useSiteStore } from '@/stores/site';
import EnergyFlowCard from '../statistics/EnergyFlowCard';
import EnergyStatisticsCard from '../statistics/EnergyStatisticsCard';
import HomeSocCard from '../statistics/HomeSocCard';
import { ChargingPileQuickCard } from './ChargingPileQuickCard';
import { ElectricityMonitorCard } from './ElectricityMonitorCard';
import { useEnergyOverview } from './useEnergyOverview';

type Props = {
  siteId: string;
  devices: DeviceOverviewItem[];
  /** Every type that the service lists for the site, also those without a place in the app. */
  deviceTypeIds: string[];
};

/**
 * Spelling differences are removed before comparing: 'diesel_generator', 'Diesel-Generator' and
 * 'dieselGenerator' all match.
 */
const isGenerator = (typeId: string) => typeId.replace(/[_-]/g, '').toLowerCase() === 'dieselgenerator';

/** The site's live energy: one card for each thing that it has. */
export function EnergyOverview({ siteId, devices, deviceTypeIds }: Props) {
  const { t } = useTranslation();
  const statisticsPeriod = useSiteStore((state) => state.statsFilters.energyOverviewPeriod);
  const setStatsFilters = useSiteStore((state) => state.setStatsFilters);
  const [monitorPeriod, setMonitorPeriod] = useState<EnergyOverviewPeriod>('day');

  // True as soon as one device belongs to any of the given categories.
  const has = (...categories: DeviceCategory[]) => devices.some(({ category }) => categories.includes(category));
  const chargers = devices.filter(({ category }) => category === 'chargingPile');
  const panel = devices.find(({ category }) => category === 'smartPanel');
  const hasFlow = has('pcs', 'pv', 'battery', 'meter', 'smartPanel');
  // Chargers alone are enough to fill the page, but they don't bring the flow card, which depends
  // on hasFlow.
  const hasEnergyDevices = hasFlow || chargers.length > 0;
  // Called before the early return to keep the order of hooks stable; the flag tells the hook
  // whether the site has anything to show.
  const { runStatus, isLoading, alarmCount, animationEnabled, kick } = useEnergyOverview(siteId, hasEnergyDevices);

  if (!hasEnergyDevices) {
    return (
      <View style={{ minHeight: 240, justifyContent: 'center' }}>
        <Empty text={t('common.noData')} compact />
      </View>
    );
  }

  // The run status describes a single charger. With chargers A and B and a status for B, B's card
  // gets the live data and A's card only its ids.
  const liveCharger = runStatus?.chargePileOverviewDTO;
  const isLive = ({ deviceId }: DeviceOverviewItem) => deviceId === toText(liveCharger?.deviceId);
  // The flow card can show one charger, so the one with live data goes first and otherwise the
  // first in the list. Its online status stays undefined when not known; any other value than 0
  // counts as online.
  const flowCharger = chargers.find(isLive) ?? chargers[0];

  return (
    <View style={{ gap: 24 }}>
      {panel && <PanelOverviewSection key={panel.deviceId} request={{ siteId, deviceId: panel.deviceId }} animationEnabled={animationEnabled} />}
      {hasFlow && !panel && (
        <EnergyFlowCard
          data={runStatus}
          loading={isLoading}
          animationEnabled={animationEnabled}
          hasChargingPile={chargers.length > 0}
          hasDistributionBox={has('smartPanel')}
          hasGenerator={deviceTypeIds.some(isGenerator)}
          chargingPileOnline={flowCharger?.onlineStatus === undefined ? undefined : flowCharger.onlineStatus !== 0}
          queriedAlarmCount={alarmCount}
        />
      )}
      {chargers.length > 0 && (
        <View style={{ gap: 18 }}>
          {chargers.map((charger) => (
            <ChargingPileQuickCard
              key={charger.deviceId}
              homeId={siteId}
              deviceName={charger.deviceName}
              overview={liveCharger && isLive(charger) ? liveCharger : { containerId: charger.homeId, deviceId: charger.deviceId }}
              onStatusChange={hasFlow ? kick : undefined}
            />
          ))}
        </View>
      )}
      {has('meter', 'smartPanel', 'chargingPile') && (
        <ElectricityMonitorCard
          homeId={siteId}
          period={monitorPeriod}
          onPeriodChange={setMonitorPeriod}
          hasSmartPanelAsset={has('smartPanel')}
          hasMeterAsset={has('meter')}
          chargingPileAssets={chargers}
        />
      )}
      {has('pcs', 'pv') && (
        <EnergyStatisticsCard
          homeId={siteId}
          period={statisticsPeriod}
          onPeriodChange={(energyOverviewPeriod) => setStatsFilters((filters) => ({ ...filters, energyOverviewPeriod }))}
        />
      )}
      {has('battery') && <HomeSocCard homeId={siteId} />}
    </View>
  );
}
