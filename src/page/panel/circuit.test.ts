/*
 * Checks the circuit's geometry and the rules by which energy runs through it. One layout, 360
 * wide with boxes 84 high, serves the flow cases too, so their results depend only on the ports
 * and contacts passed in.
 */
import { describe, expect, it } from 'vitest';
import { cutAtContacts, getCircuitFlows, getCircuitPort, panelCircuitLayout } from './circuit';

describe('the circuit', () => {
  // A width of 360 means a scale of 1, so the expected measures are the plain ones: 84 + 270 + 16
  // = 370.
  const layout = panelCircuitLayout(360, 84, 84);

  it('keeps its measures', () => {
    expect(layout).toMatchObject({ bottomTop: 370, height: 454 });
    expect(layout.contacts.map(({ y }) => Math.round(y * 10) / 10)).toEqual([200.1, 200.1, 200.1, 314.2, 314.2, 314.2]);
    // Both clamps are hit: 250 / 360 is raised to 0.8, and the limit of 100 leaves less than
    // nothing, so the body keeps its least height of 180 * 0.8.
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
    // No port has power other than 0, so the one with a known 0 goes before the one without a
    // reading.
    expect(getCircuitPort('storage', [{ portId: 'P6' }, { portId: 'P5', power: 0 }])?.portId).toBe('P5');
  });

  it('leaves room for the contacts in their lines', () => {
    // The line runs upwards but its pieces come back from top to bottom. KM2 stands at another x
    // and cuts nothing.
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
