/*
 * Turns the service's loose energy figures and the site's known assets into rows for display.
 * Charger rows are worked out first and end the list in whichever shape it takes: two smart panel
 * loads, one home load, or no load at all. Labels come through the translator handed in, and a
 * missing unit becomes kWh.
 */
import { firstText, isEmpty, isRecord, readNumber, readRecords, toFiniteNumber, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import type { IconName } from '@/components/ui/Icon';
import type { EnergyOverviewPeriod } from '@/models/statistics/generation';

/**
 * A missing value means that the figure is unknown; 0 is a real reading.
 */
export type ElectricityMonitorRow = { key: string; icon: IconName; label: string; value?: number; unit: string };

export type ChargerAsset = { deviceId: string; deviceName: string };

type Site = {
  period: EnergyOverviewPeriod;
  hasSmartPanelAsset: boolean;
  hasMeterAsset: boolean;
  chargingPileAssets: ChargerAsset[];
};

/**
 * Used when periodEle gives no number: for 'week' with weeklyEle 70 and dailyEle 10, the home row
 * shows 70.
 */
const periodFields: Record<EnergyOverviewPeriod, string> = {
  day: 'dailyEle',
  week: 'weeklyEle',
  month: 'monthlyEle',
  year: 'yearlyEle',
  total: 'totalEle',
};

/**
 * One filled field is enough for the home row, even if it belongs to another period; the value may
 * then still be missing.
 */
const homeLoadFields = ['periodEle', ...Object.values(periodFields)];

/**
 * Anything but a record reads as an empty one, so a charger without an entry still gets a row.
 */
const readEnergy = (record: unknown): Pick<ElectricityMonitorRow, 'value' | 'unit'> => {
  const { energy, energyUnit } = isRecord(record) ? record : {};
  return { value: readNumber(energy), unit: toText(energyUnit) || 'kWh' };
};

function getChargerRows(figures: Loose, assets: ChargerAsset[], chargerName: string): ElectricityMonitorRow[] {
  const listed = readRecords(figures.chargingPiles);
  const icon = 'ev-station';
  // Known assets decide the rows and their order; listed chargers that aren't among them are left
  // out.
  if (assets.length > 0) {
    return assets.map(({ deviceId, deviceName }) => {
      const entry = listed.find((charger) => toText(charger.deviceId) === deviceId);
      return { key: `chargingPile:${deviceId}`, icon, label: firstText(deviceName, entry?.deviceName, chargerName), ...readEnergy(entry) };
    });
  }
  if (listed.length > 0) {
    // Without an id the position serves as key, so such rows stay distinct within the list.
    return listed.map((entry, index) => ({
      key: `chargingPile:${toText(entry.deviceId) || index}`,
      icon,
      label: firstText(entry.deviceName, chargerName),
      ...readEnergy(entry),
    }));
  }
  // The last resort is a single row for the sum: a count of "2" with energy 5 gives one row of 5
  // kWh, not two.
  if (toFiniteNumber(figures.chargingPileCount) <= 0) return [];
  const { chargingPileEnergy: energy, chargingPileEnergyUnit: energyUnit } = figures;
  return [{ key: 'chargingPile', icon, label: chargerName, ...readEnergy({ energy, energyUnit }) }];
}

/** Who used how much. What the site is known to have keeps its row also while its figure is missing. */
export function getElectricityRows(figures: Loose, site: Site, say: (key: string) => string): ElectricityMonitorRow[] {
  const chargers = getChargerRows(figures, site.chargingPileAssets, say('device-v2.energyOverview.chargingPile'));
  const { smartPanel } = figures;
  // Smart panel data is enough for this branch, even if the asset isn't known; the home row is
  // then left out.
  if (site.hasSmartPanelAsset || !isEmpty(smartPanel)) {
    const { backup, nonBackup } = isRecord(smartPanel) ? smartPanel : {};
    return [
      { key: 'backup', icon: 'gauge', label: say('device-v2.energyOverview.criticalLoad'), ...readEnergy(backup) },
      { key: 'nonBackup', icon: 'leaf', label: say('device-v2.energyOverview.nonCriticalLoad'), ...readEnergy(nonBackup) },
      ...chargers,
    ];
  }
  if (!site.hasMeterAsset && homeLoadFields.every((field) => isEmpty(figures[field]))) return chargers;
  return [
    {
      key: 'home',
      icon: 'gauge',
      label: say('device-v2.energyOverview.homeLoad'),
      value: readNumber(figures.periodEle) ?? readNumber(figures[periodFields[site.period]]),
      unit: toText(figures.periodEnergyUnit) || 'kWh',
    },
    ...chargers,
  ];
}
