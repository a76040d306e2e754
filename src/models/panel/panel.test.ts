import { describe, expect, it } from 'vitest';
import { cutAtContacts, getCircuitFlows, getCircuitPort, panelCircuitLayout } from './circuit';
import { panelFlowLayout } from './flowLayout';
import { getBillCurrency, getPanelPhase, getSavings, panelMetric, panelNumber, panelPortReading, panelPorts, selectSmartPanelBrief } from './panel';

it('takes only numbers for numbers', () => {
  expect([' ', '12.5', true, 'abc', 0, null].map(panelNumber)).toEqual([null, 12.5, null, null, 0, null]);
  expect([null, 3, '-0.456', -0.001].map(panelMetric)).toEqual(['--', '3.00', '-0.46', '0.00']);
});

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
  const ports = [{ portId: ' p3 ', power: 1 }, { portId: 'P3', power: 2 }, null, { portId: 'P8' }, { portId: 'P0' }, { portId: 'p1' }];
  expect(panelPorts(ports)).toEqual([{ portId: 'P3', power: 1 }, { portId: 'P1' }]);
  expect(panelPorts({})).toEqual([]);
});

it('finds the panel among several, and its phases', () => {
  const briefs = [{ deviceId: 1 }, { deviceId: '2' }];
  expect(selectSmartPanelBrief(briefs, ' 2 ')).toBe(briefs[1]);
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

it('places the ports around the panel', () => {
  const { routes, centerTop, centerWidth, height } = panelFlowLayout(320, 4, 74, 109, 0, 1);
  expect({ centerTop, centerWidth }).toEqual({ centerTop: 181, centerWidth: expect.closeTo(86.4) as number });
  expect(routes.map(({ top }) => top)).toEqual([48, 0, 0, 48]);
  expect(height).toBeCloseTo(267.4);
  const seven = panelFlowLayout(320, 7, 74, 109, 109, 1);
  const [fifth, sixth, seventh] = seven.routes.slice(4);
  expect(sixth!.top - fifth!.top).toBe(48);
  expect(fifth!.top).toBe(seventh!.top);
});

describe('the circuit', () => {
  const layout = panelCircuitLayout(360, 84, 84);

  it('keeps its measures', () => {
    expect(layout).toMatchObject({ bottomTop: 370, height: 454 });
    expect(layout.contacts.map(({ y }) => Math.round(y * 10) / 10)).toEqual([200.1, 200.1, 200.1, 314.2, 314.2, 314.2]);
    expect(panelCircuitLayout(250, 84, 84, 100).height).toBeCloseTo(84 + 84 + 0.8 * (180 + 16));
  });

  const flow = (ports: object[], contacts: object[] = []) => {
    const { flows, isBusLive } = getCircuitFlows(layout, { ports, contacts, canDisplayData: true });
    return { ids: flows.map(({ id }) => id), isBusLive, last: flows[0]?.points.at(-1)?.y };
  };

  it.each([
    ['the grid stops above an open contactor', [{ portId: 'P2', power: 3 }], [{ diCode: 'KM1', diStatus: 0 }], ['P2'], false],
    ['the grid reaches the bus', [{ portId: 'P2', power: 3 }], [{ diCode: ' km1 ', diStatus: '1' }], ['P2'], true],
    ['an unknown contactor lets nothing through', [{ portId: 'P4', power: 3 }], [{ diCode: 'KM2', diStatus: 2 }], [], false],
    ['what hangs above the contactor leaves the bus alone', [{ portId: 'P1', power: -1 }], [], ['P1'], false],
  ])('%s', (_what, ports, contacts, ids, isBusLive) => expect(flow(ports, contacts)).toMatchObject({ ids, isBusLive }));

  it('shows the battery that does something', () => {
    expect(
      getCircuitPort('storage', [
        { portId: 'P5', power: 0 },
        { portId: 'P6', power: 3 },
      ])?.portId,
    ).toBe('P6');
    expect(getCircuitPort('storage', [{ portId: 'P6' }, { portId: 'P5', power: 0 }])?.portId).toBe('P5');
  });

  it('leaves room for the contacts in their lines', () => {
    expect(
      cutAtContacts(
        [
          { x: 5, y: 100 },
          { x: 5, y: 0 },
        ],
        [
          { code: 'KM1', x: 5, y: 50 },
          { code: 'KM2', x: 9, y: 50 },
        ],
      ),
    ).toEqual([
      [
        { x: 5, y: 0 },
        { x: 5, y: 38.75 },
      ],
      [
        { x: 5, y: 61.25 },
        { x: 5, y: 100 },
      ],
    ]);
  });
});
