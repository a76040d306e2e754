/*
 * Checks how loosely typed panel data becomes numbers, port readings, phases, savings and a
 * currency. Each case passes plain objects straight to the functions, with no shared state, so the
 * order of the cases doesn't matter.
 */
import { expect, it } from 'vitest';
import { getBillCurrency, getPanelPhase, getSavings, panelMetric, panelNumber, panelPortReading, panelPorts, selectSmartPanelBrief } from './panel';

// Blank text and true must not become 0 and 1. The sign of -0.001 goes, as it rounds to zero.
it('takes only numbers for numbers', () => {
  expect([' ', '12.5', true, 'abc', 0, null].map(panelNumber)).toEqual([null, 12.5, null, null, 0, null]);
  expect([null, 3, '-0.456', -0.001].map(panelMetric)).toEqual(['--', '3.00', '-0.46', '0.00']);
});

// The second reading replaces a power of 0 only if it isn't 0 itself. The shown value drops the
// sign, flowPower keeps it.
it.each([
  [
    { power: 0, extValue: 5 },
    { showExtra: true, value: 5, flowPower: 5, unit: '' },
  ],
  [
    { power: 0, extValue: 0 },
    { showExtra: false, value: 0, flowPower: 0, unit: 'kW' },
  ],
  [{ power: -2.5 }, { showExtra: false, value: 2.5, flowPower: -2.5, unit: 'kW' }],
  // A state of charge flows nowhere.
  [
    { extValue: 80, extUnit: '%' },
    { showExtra: true, value: 80, flowPower: null, unit: '%' },
  ],
])('reads the port %j', (port, reading) => expect(panelPortReading(port)).toMatchObject(reading));

it('keeps each port that the panel can have once', () => {
  // " p3 " and "P3" are one port, and the first stays; P0 and P8 lie outside P1 to P7.
  const ports = [{ portId: ' p3 ', power: 1 }, { portId: 'P3', power: 2 }, null, { portId: 'P8' }, { portId: 'P0' }, { portId: 'p1' }];
  expect(panelPorts(ports)).toEqual([{ portId: 'P3', power: 1 }, { portId: 'P1' }]);
  expect(panelPorts({})).toEqual([]);
});

it('finds the panel among several, and its phases', () => {
  const briefs = [{ deviceId: 1 }, { deviceId: '2' }];
  expect(selectSmartPanelBrief(briefs, ' 2 ')).toBe(briefs[1]);
  // An unknown id falls back to the first record.
  expect(selectSmartPanelBrief(briefs, '3')).toBe(briefs[0]);
  expect(selectSmartPanelBrief(null, '3')).toBeUndefined();
  const phase = (brief: Record<string, unknown>) => getPanelPhase(brief);
  expect([phase({}), phase({ deviceModel: 'X-3 Phase' }), phase({ extendAttrs: [{ type: 'phase', value: '3' }] })]).toEqual(['single', 'three', 'three']);
});

it('leaves savings of unknown kinds out', () => {
  expect(getSavings([{ type: -10 }, { type: 5, saving: 1 }, { type: 77 }, {}, { type: '8', unit: '€' }]).map(({ type }) => type)).toEqual([
    'pv',
    'chargingPile',
  ]);
});

it('takes the currency of a bill also from savings of unknown kinds', () => {
  expect(
    getBillCurrency([
      { type: 5, unit: ' ' },
      { type: 77, unit: 'A$' },
      { type: 4, unit: '€' },
    ]),
  ).toBe('A$');
});
