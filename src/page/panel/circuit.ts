/*
 * Works out the panel's single-line diagram without drawing it: where boxes, lines and contacts
 * stand, and on which lines energy runs. `panelCircuitLayout` yields pure geometry from the sizes;
 * `getCircuitFlows` combines its branches with the ports and contacts that were read. The
 * remaining functions cut lines at their contacts and look up what a single box or contact shows.
 * Nothing is kept between calls.
 */
import type { Point } from '@/components/flow/geometry';
import { clamp } from '@/lib/clamp';
import { findContact, getContactState, panelPortReading, panelPorts, type ContactState, type PanelContactCode, type ValidPort } from '@/models/panel/panel';

/** A contact's drawing, and the piece of its line that it stands in for. */
export const CIRCUIT_CONTACT_SIZE = { width: 30, height: 32.5, lineGap: 22.5 } as const;

type PortId = 'P1' | 'P2' | 'P3' | 'P4' | 'P5' | 'P6' | 'P7';
/**
 * 'storage' is one box for two ports, P5 and P6, each of which has its own branch to the bus.
 */
export type CircuitNode = { id: PortId | 'storage'; left: number; width: number };
export type CircuitBranch = {
  id: PortId;
  /** Must be closed for energy to flow. */
  km?: PanelContactCode;
  /** From the box towards the bus. */
  points: Point[];
  /** While this contactor isn't closed, energy gets only as far as these points. */
  gate?: { km: PanelContactCode; points: Point[] };
};
export type CircuitContact = { code: PanelContactCode | 'QS1'; x: number; y: number };

/** The panel's single-line diagram in a box of this width. */
export function panelCircuitLayout(width: number, topHeight: number, bottomHeight: number, heightLimit?: number) {
  // Drawn for a width of 360 and held between 0.8 and 1.5 times that size: 250 gives 0.8, 720
  // gives 1.5. Only heights follow it; the x positions are shares of the true width.
  const scale = clamp(width / 360, 0.8, 1.5);
  const gap = 16 * scale;
  // Without a limit the body takes its full height. With one it takes what is left, but never less
  // than 180 * scale, so the diagram can end up higher than the limit and must then be scrolled.
  const body = heightLimit === undefined ? 270 * scale : clamp(heightLimit - topHeight - bottomHeight - gap, 180 * scale, 270 * scale);
  const [grid, gridBranch, backup, load, pv, source] = [0.14, 0.275, 0.34, 0.5, 0.58, 0.86].map((share) => share * width) as [
    number,
    number,
    number,
    number,
    number,
    number,
  ];
  // All heights derive from the body. With a width of 360 and a top of 84, the junction lies at
  // 143.4, the upper contacts at 200.1, the bus at 246, the lower contacts at 314.2 and the bottom
  // boxes at 370. The junction has to stay above the upper contacts, since P1 branches off before
  // KM1.
  const junction = topHeight + 0.22 * body;
  const upper = topHeight + 0.43 * body;
  const bus = topHeight + 0.6 * body;
  const bottomTop = topHeight + body + gap;
  const lower = bus + 0.55 * (bottomTop - bus);
  // Both helpers start at the box and end at the bus, the direction that every branch keeps.
  const down = (x: number, to = bus): Point[] => [
    { x, y: topHeight },
    { x, y: to },
  ];
  const up = (x: number): Point[] => [
    { x, y: bottomTop },
    { x, y: bus },
  ];
  const topNodes: CircuitNode[] = [
    { id: 'P2', left: 0, width: 0.32 * width },
    { id: 'P1', left: 0.36 * width, width: 0.28 * width },
    { id: 'P4', left: 0.72 * width, width: 0.28 * width },
  ];
  const bottomNodes: CircuitNode[] = [
    { id: 'storage', left: 0, width: 0.4 * width },
    { id: 'P7', left: 0.46 * width, width: 0.24 * width },
    { id: 'P3', left: 0.73 * width, width: 0.26 * width },
  ];
  // P1 hangs on P2's line above KM1: down to the junction, then across. That is why P2 has a gate
  // and not a `km`: with KM1 open, its energy still gets to the junction, 143.4 in the example,
  // instead of the bus at 246. P3 has no contactor at all.
  const branches: CircuitBranch[] = [
    { id: 'P1', points: [...down(load, junction), { x: gridBranch, y: junction }] },
    { id: 'P2', points: down(gridBranch), gate: { km: 'KM1', points: down(gridBranch, junction) } },
    { id: 'P4', km: 'KM2', points: down(source) },
    { id: 'P5', km: 'KM3.1', points: up(grid) },
    { id: 'P6', km: 'KM3.2', points: up(backup) },
    { id: 'P7', km: 'KM4', points: up(pv) },
    { id: 'P3', points: up(source) },
  ];
  // Each contact takes its x from the same variable as its line, because `cutAtContacts` compares
  // the two for exact equality.
  const contacts: CircuitContact[] = [
    { code: 'QS1', x: grid, y: upper },
    { code: 'KM1', x: gridBranch, y: upper },
    { code: 'KM2', x: source, y: upper },
    { code: 'KM3.1', x: grid, y: lower },
    { code: 'KM3.2', x: backup, y: lower },
    { code: 'KM4', x: pv, y: lower },
  ];
  return {
    height: bottomTop + bottomHeight,
    bottomTop,
    topNodes,
    bottomNodes,
    branches,
    /** A way round the contactors that is always open. */
    fixedBranches: [{ id: 'QS1', points: down(grid) }],
    bus: [
      { x: grid, y: bus },
      { x: source, y: bus },
    ] as [Point, Point],
    contacts,
  };
}

type CircuitLayout = ReturnType<typeof panelCircuitLayout>;

/** An upright line without the pieces where its contacts stand; any other line whole. */
export function cutAtContacts(points: readonly Point[], contacts: readonly CircuitContact[]): Point[][] {
  const [from, to] = points;
  // Too few points, a bend or a slant leave the line uncut; it comes back as a copy in a single
  // piece.
  if (!from || !to || points.length !== 2 || from.x !== to.x) return [[...points]];
  const half = CIRCUIT_CONTACT_SIZE.lineGap / 2;
  const [start, end] = [Math.min(from.y, to.y), Math.max(from.y, to.y)];
  // Contacts on the line's very ends don't count. The others must stand at least 22.5 apart and
  // 11.25 from the ends, or the pieces would overlap.
  const stops = contacts
    .filter(({ x, y }) => x === from.x && y > start && y < end)
    .sort((a, b) => a.y - b.y)
    .flatMap(({ y }) => [y - half, y + half]);
  // Each contact adds two stops to the two ends, so the number is even and pairs up: 0 to 100 with
  // one contact at 50 gives 0, 38.75, 61.25, 100 and thus two pieces.
  const ends = [start, ...stops, end];
  return Array.from({ length: ends.length / 2 }, (_, index) => [
    { x: from.x, y: ends[2 * index]! },
    { x: from.x, y: ends[2 * index + 1]! },
  ]);
}

export type CircuitFlow = { id: PortId; power: number; points: Point[] };
type Live = { ports: unknown; contacts: unknown; canDisplayData: boolean };

const getPort = (ports: ValidPort[], id: string) => ports.find(({ portId }) => portId === id);
/**
 * Null means that there is no port or no reading, as distinct from a known power of 0.
 */
const getPower = (port: ValidPort | undefined) => (port ? panelPortReading(port).flowPower : null);

/** The lines on which energy runs, and whether the bus has any. A contactor whose state is unknown lets nothing through. */
export function getCircuitFlows(layout: CircuitLayout, { ports, contacts, canDisplayData }: Live): { flows: CircuitFlow[]; isBusLive: boolean } {
  if (!canDisplayData) return { flows: [], isBusLive: false };
  const valid = panelPorts(ports);
  const isClosed = (code: PanelContactCode) => getContactState(findContact(contacts, code)) === 'closed';
  const live = layout.branches.flatMap(({ id, km, points, gate }) => {
    const power = getPower(getPort(valid, id));
    // A power of 0 and an unknown one both mean no flow; a negative one does run. A branch with
    // its own contactor disappears entirely unless that is closed.
    if (!power || (km && !isClosed(km))) return [];
    const isHeld = gate !== undefined && !isClosed(gate.km);
    // A held branch is shortened, not dropped. It doesn't make the bus live, and neither does P1,
    // whose line ends at the junction.
    return [{ id, power, points: isHeld ? gate.points : points, reachesBus: id !== 'P1' && !isHeld }];
  });
  return { flows: live.map(({ id, power, points }) => ({ id, power, points })), isBusLive: live.some(({ reachesBus }) => reachesBus) };
}

export function getCircuitContact(code: CircuitContact['code'], { contacts, canDisplayData }: Omit<Live, 'ports'>): ContactState {
  // QS1 has no reading behind it: it is drawn open even when the data may not be displayed.
  if (code === 'QS1') return 'open';
  return canDisplayData ? getContactState(findContact(contacts, code)) : 'unknown';
}

/** The port that a box stands for; the battery's has two, and shows the one that does something. */
export function getCircuitPort(id: CircuitNode['id'], ports: unknown): ValidPort | undefined {
  const valid = panelPorts(ports);
  if (id !== 'storage') return getPort(valid, id);
  const both = ['P5', 'P6'].map((one) => getPort(valid, one)).filter((port) => port !== undefined);
  // Takes the first port with a power other than 0, then the first with a known power, then
  // whichever exists, P5 before P6. With P5 at 0 and P6 at 3 it is P6; without either port the
  // result is undefined.
  return both.find(getPower) ?? both.find((port) => getPower(port) !== null) ?? both[0];
}
