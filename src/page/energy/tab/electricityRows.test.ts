/*
 * Runs getElectricityRows on small sets of figures and compares the rows as short texts. A case
 * overrides just the parts of an empty site that matter to it, so the table shows which figure or
 * asset brings a row about.
 */
import { expect, it } from 'vitest';
import type { Loose } from '@/lib/read';
import type { EnergyOverviewPeriod } from '@/models/statistics/generation';
import { getElectricityRows, type ChargerAsset } from './electricityRows';

const nothing = {
  period: 'day' as EnergyOverviewPeriod,
  hasSmartPanelAsset: false,
  hasMeterAsset: false,
  chargingPileAssets: [] as ChargerAsset[],
};
/**
 * One charger has a name of its own; the other must borrow "Street" from the service's list.
 */
const garage = { deviceId: '1', deviceName: 'Garage' };
const street = { deviceId: '2', deviceName: '' };
/**
 * The ids are numbers here but text in the site's assets, so matching has to convert them. Charger
 * 9 lacks a name and a unit and falls back to "EV" and "kWh".
 */
const listed = [
  { deviceId: 2, deviceName: 'Street', energy: '4', energyUnit: 'MWh' },
  { deviceId: 9, energy: 1 },
];

/**
 * "undefined kWh" means that the row is kept without a value, unlike a true 0.
 */
const cases: [name: string, figures: Loose, site: Partial<typeof nothing>, rows: string[]][] = [
  ['nothing at all', {}, {}, []],
  ['a meter without figures', {}, { hasMeterAsset: true }, ['home: undefined kWh']],
  ['a period without a figure of its own', { weeklyEle: 70, dailyEle: 10 }, { period: 'week' }, ['home: 70 kWh']],
  ['a figure of 0', { periodEle: 0, dailyEle: 10 }, {}, ['home: 0 kWh']],
  ['a smart panel without figures', { periodEle: 3 }, { hasSmartPanelAsset: true }, ['backup: undefined kWh', 'nonBackup: undefined kWh']],
  [
    'the loads of a smart panel',
    { periodEle: 3, smartPanel: { backup: { energy: 1 }, nonBackup: { energy: 2, energyUnit: 'Wh' } } },
    {},
    ['backup: 1 kWh', 'nonBackup: 2 Wh'],
  ],
  ['the known chargers alone', { chargingPiles: listed }, { chargingPileAssets: [garage, street] }, ['Garage: undefined kWh', 'Street: 4 MWh']],
  ['chargers that the site does not list', { chargingPiles: listed }, {}, ['Street: 4 MWh', 'EV: 1 kWh']],
  ['chargers as one sum', { chargingPileCount: '2', chargingPileEnergy: 5 }, {}, ['EV: 5 kWh']],
];

it.each(cases)('shows %s', (_name, figures, site, rows) => {
  const shown = getElectricityRows(figures, { ...nothing, ...site }, (key) => (key.endsWith('chargingPile') ? 'EV' : key));
  // Charger rows are compared by label, since that is where their fallbacks show; the others by
  // key.
  expect(shown.map(({ key, label, value, unit }) => `${key.startsWith('chargingPile') ? label : key}: ${value} ${unit}`)).toEqual(rows);
});
