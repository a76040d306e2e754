/*
 * Holds the geometry and rules of the energy picture, free of any rendering. A raw power is
 * checked, its sign picks one of two lines, and its size sets the pace. `getHeadLine` then
 * lengthens the chosen line into the path its heads follow.
 */
import { buildSegments, type FlowLine } from '@/components/flow/geometry';
import { isMissing, toNumber } from '@/lib/text';
import { getFlowSpeed, type FlowDirection } from '../flow';

export const CANVAS = { width: 380, height: 390 };

type FlowName = 'pv' | 'grid' | 'storage' | 'load';

type Line = { x1: number; y1: number; x2: number; y2: number };

/**
 * The fixed coordinate comes first, then start and end. Their order is the way the energy runs, so
 * a reverse line has them the other way round.
 */
const down = (x: number, y1: number, y2: number): Line => ({ x1: x, y1, x2: x, y2 });
const across = (y: number, x1: number, x2: number): Line => ({ x1, y1: y, x2, y2: y });

const GREEN = '#10B981';
const ORANGE = '#ff7600';
const CYAN = '#00caff';

/** Bought and charged energy has a negative sign. */
const flows: Record<FlowName, { isInverted: boolean; forward: Line; reverse: Line; colors: [forward: string, reverse: string]; fast: number; cap: number }> = {
  pv: { isInverted: false, forward: down(185, 66, 156), reverse: down(185, 126, 66), colors: [GREEN, GREEN], fast: 1000, cap: 10 },
  grid: { isInverted: true, forward: across(185, 72, 152), reverse: across(185, 152, 72), colors: [GREEN, ORANGE], fast: 1200, cap: 20 },
  storage: { isInverted: true, forward: across(185, 228, 300), reverse: across(185, 308, 220), colors: [ORANGE, ORANGE], fast: 1200, cap: 10 },
  load: { isInverted: false, forward: down(185, 215, 288), reverse: down(185, 275, 228), colors: [CYAN, CYAN], fast: 1000, cap: 10 },
};
/**
 * The slow end of the pace for all flows; `fast` is the other end, reached at `cap`.
 */
const SLOW = 3200;

export type DiagramFlow = { direction: FlowDirection; isActive: boolean; line: Line; color: string; period: number };

/** How a power shows on its line; null when it is not known. */
export function getDiagramFlow(name: FlowName, power: unknown): DiagramFlow | null {
  // Both tests are needed: `Number(null)` is 0 and would pass as a known zero, while a text such
  // as 'n/a' isn't missing but is no number.
  if (isMissing(power) || !Number.isFinite(Number(power))) return null;
  const { isInverted, forward, reverse, colors, fast, cap } = flows[name];
  const value = toNumber(power);
  // Zero counts as forward on either kind of line, so an idle flow still has a line to draw. For
  // an inverted one, -3 is forward and 12 is reverse.
  const isForward = isInverted ? value <= 0 : value >= 0;
  return {
    direction: isForward ? 'forward' : 'reverse',
    isActive: value !== 0,
    line: isForward ? forward : reverse,
    color: colors[isForward ? 0 : 1],
    period: getFlowSpeed(Math.abs(value), fast, SLOW, cap),
  };
}

export const HEAD_PHASES = [0.14, 0.5, 0.86];

/** Heads come in before a line and leave behind it. */
export const MARGIN = 12;

export function getHeadLine({ x1, y1, x2, y2 }: Line): FlowLine {
  // At least 1, so that a line whose ends coincide doesn't divide by zero.
  const length = Math.max(1, Math.hypot(x2 - x1, y2 - y1));
  // A step of `MARGIN` along the line's direction: from 308 to 220 it is -12, so the start moves
  // to 320 and the end to 208.
  const [dx, dy] = [((x2 - x1) / length) * MARGIN, ((y2 - y1) / length) * MARGIN];
  return buildSegments([
    { x: x1 - dx, y: y1 - dy },
    { x: x2 + dx, y: y2 + dy },
  ]);
}

/** A missing charge is unknown. */
export function getChargeText(percent: unknown): string {
  if (isMissing(percent)) return '--';
  // Rounded first and limited after: 104.6 becomes 105 and then 100%, and -3 becomes 0%.
  return `${Math.min(100, Math.max(0, Math.round(toNumber(percent))))}%`;
}
