/*
 * Turns the screen to landscape, hands the route's parameters to the shared chart filters, and
 * then shows the view that the `card` parameter names. The views read those filters, so none is
 * mounted until the first hand-over is done. Leaving the page turns the screen back to portrait.
 */
import { useLocalSearchParams } from 'expo-router';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { PageBackground } from '@/components/ui/PageBackground';
import { enterLandscape, exitPortrait } from '@/platform/orientation';
import { useSelectedSiteId } from '@/stores/site';
import type { FullscreenCardParams } from '@/models/statistics/cardParams';
import { BatteryCurveView } from './views/BatteryCurveView';
import { ChargerEnergyView } from './views/ChargerEnergyView';
import { ChargingHeatmapView } from './views/ChargingHeatmapView';
import { EnergyView } from './views/EnergyView';
import { EnergyFlowView } from './views/EnergyFlowView';
import { GenerationView } from './views/GenerationView';
import { HomeSocView } from './views/HomeSocView';
import { MeterPowerView } from './views/MeterPowerView';
import { RevenueView } from './views/RevenueView';
import { useChartFilters } from '@/hooks/useChartFilters';
import { ViewerFrame } from './ViewerFrame';

/** One statistics chart over the whole screen, on its side. */
export function FullscreenPage() {
  const params = useLocalSearchParams<FullscreenCardParams>();
  const { t } = useTranslation();
  const selected = useSelectedSiteId();
  const { open, siteTimezone } = useChartFilters();

  useEffect(() => {
    void enterLandscape();
    return () => void exitPortrait();
  }, []);

  /** The first chart waits for what the opening page has chosen. A new time zone resets all filters, so it is told again. */
  const [isOpen, setIsOpen] = useState(false);
  const takeOver = useRef(() => {});
  // Without a dependency list this runs after every render, and layout effects run before the
  // effect below, so that one finds the latest `open` and `params`. It can then depend on the time
  // zone alone; new parameters by themselves don't overwrite what was chosen here in the meantime.
  useLayoutEffect(() => {
    takeOver.current = () => open(params);
  });
  useEffect(() => {
    takeOver.current();
    setIsOpen(true);
  }, [siteTimezone]);
  // Must stay below the hooks, which have to run in the same order in each render.
  if (!isOpen) return <PageBackground />;

  // An empty `homeId` falls back to the selected site just as a missing one does.
  const siteId = params.homeId || selected;
  switch (params.card) {
    case 'energyOverviewStats':
      return <GenerationView siteId={siteId} />;
    case 'homeSoc':
      return <HomeSocView siteId={siteId} />;
    case 'energy':
      return <EnergyView />;
    case 'sankey':
      return <EnergyFlowView />;
    case 'revenue':
      return <RevenueView />;
    case 'heat':
      return <ChargingHeatmapView />;
    case 'meterPower':
      return <MeterPowerView {...params} />;
    case 'batterySocPower':
      return <BatteryCurveView {...params} />;
    case 'chargingPileEnergy':
      return <ChargerEnergyView {...params} siteId={siteId} />;
    default:
      return <ViewerFrame title={t('fullscreen.chargeHeatmap')} />;
  }
}
