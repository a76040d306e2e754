/*
 * Works out where the energy nodes stand around the hub and how fast the dots run along their
 * curves. Speeds are relative to the largest flow among the nodes that count.
 */
import { getDotSpeed, type Curve } from '@/components/flow/geometry';
import type { EnergyNodeKey, SmartPanelEnergyNode } from './panelRecords';

export const HUB_HEIGHT = 388;
export const HUB = { y: 180, radius: 31 };
export const NODE = { width: 84, radius: 20 };
const EDGE = 4;
const LOADS: readonly EnergyNodeKey[] = ['nonBackupLoad', 'chargingPile', 'backupLoad'];
/**
 * One height for each possible node of a side: four sources and three loads.
 */
const heights = { source: [48, 136, 224, 312], load: [70, 180, 290] };
const SLOWEST = 0.55;

export const resolveFlowSpeed = (power: number, largest: number) => getDotSpeed(power, largest, SLOWEST);

/** Where each node stands, and the way of its energy: from the sources on the left to the hub, and from there to the loads. */
export function getHubRoutes(width: number, nodes: readonly SmartPanelEnergyNode[], isOn: boolean) {
  const getPower = ({ power, enabled, available }: SmartPanelEnergyNode) => (isOn && enabled && available && Number.isFinite(power) ? Math.abs(power) : 0);
  // The zero keeps the result from being -Infinity when there are no nodes.
  const largest = Math.max(0, ...nodes.map(getPower));
  const loads = nodes.filter(({ key }) => LOADS.includes(key));
  const sources = nodes.filter((node) => !loads.includes(node));
  const middle = width / 2;
  const right = Math.max(132, width - NODE.width - EDGE);
  /** From the side of a node to its circle. */
  const inset = NODE.width / 2 - NODE.radius;

  return [...sources, ...loads].map((node, index, all) => {
    // Sources come first in the joined list, so the index alone tells the side, and less the
    // number of sources it gives the place among the loads.
    const isLoad = index >= sources.length;
    const y = isLoad ? heights.load[index - sources.length]! : heights.source[index]!;
    const left = isLoad ? right : EDGE;
    const p0 = isLoad ? { x: middle + HUB.radius, y: HUB.y } : { x: EDGE + NODE.width - inset, y };
    const p1 = isLoad ? { x: right + inset, y } : { x: middle - HUB.radius, y: HUB.y };
    // Below a width of 194 the left node would pass the hub's edge; at 180 that is 66 to 59, and a
    // reach of 0 keeps the control points on the ends.
    const reach = Math.max(0, p1.x - p0.x);
    const [out, back] = isLoad ? [0.28, 0.48] : [0.48, 0.28];
    const curve: Curve = { p0, c1: { x: p0.x + out * reach, y: p0.y }, c2: { x: p1.x - back * reach, y: p1.y }, p1 };
    return { node, left, y, curve, speed: resolveFlowSpeed(getPower(node), largest), phase: index / all.length };
  });
}
