import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { toText } from '@/lib/text';
import type { SankeyFlowRow } from '@/services/api/statistics';
import type { Point } from './paths';

export type { SankeyFlowRow };

/** Reads "1,5", "1,234.5" and "12 kWh" alike; 0 for what holds no number. */
export function toNumber(value: unknown): number {
  if (typeof value === 'number') return Number.isFinite(value) ? value : 0;
  const text = String(value ?? '').trim();
  const plain = text.includes(',') && !text.includes('.') ? text.replaceAll(',', '.') : text.replaceAll(',', '');
  const read = parseFloat(plain.replace(/[^\d.-]/g, ''));
  return Number.isFinite(read) ? read : 0;
}

const GRID_SALE = '5';

type Flow = { source: string; sink: string; value: number };

/** A flow that the service doesn't name still counts, under the sign for what is unknown. */
const toCode = (type: unknown) => toText(type) || DEVICE_EMPTY_TEXT;

export const readFlows = (rows: readonly SankeyFlowRow[]): Flow[] =>
  rows.map((row) => ({
    source: toCode(row.comeFromType),
    sink: row.consumeByType === -1 || row.consumeByType === 100 ? GRID_SALE : toCode(row.consumeByType),
    value: toNumber(row.consumedCount ?? row.consumedWeight),
  }));

export type Band = { key: string; total: number; top: number; height: number };

const TOP = 20;
const BAND_GAP = 6;

/** The bands of one side, stacked; `first` names the keys that lead. */
function getBands(flows: readonly Flow[], side: 'source' | 'sink', first: readonly string[], height: number): Band[] {
  const totals = new Map<string, number>();
  for (const flow of flows) totals.set(flow[side], (totals.get(flow[side]) ?? 0) + flow.value);
  const rank = (key: string) => (first.includes(key) ? first.indexOf(key) : first.length);
  const keys = [...totals.keys()].sort((a, b) => rank(a) - rank(b) || (a < b ? -1 : 1));

  const room = height - 2 * TOP - (keys.length - 1) * BAND_GAP;
  const filled = keys.map((key) => totals.get(key)!).filter((total) => total > 0);
  const least = Math.min(4, room / Math.max(1, filled.length));
  const shared = Math.max(0, room - least * filled.length);
  const sum = filled.reduce((all, total) => all + total, 0);
  let top = TOP;
  return keys.map((key) => {
    const total = totals.get(key)!;
    const band = { key, total, top, height: total > 0 ? least + (shared * total) / sum : 0 };
    top += band.height + BAND_GAP;
    return band;
  });
}

export type Ribbon = { source: string; value: number; sourceTop: number; sourceHeight: number; sinkTop: number; sinkHeight: number };

/** How thick each ribbon is at a band; together they fill it. */
function shareBand(values: readonly number[], band: Band): number[] {
  const wished = values.map((value) => Math.max(2, (band.height * value) / Math.max(0.000001, band.total)));
  const scale = band.height / wished.reduce((sum, height) => sum + height, 0);
  return wished.map((height) => height * scale || 2);
}

function getRibbons(flows: readonly Flow[], sources: readonly Band[], sinks: readonly Band[]): Ribbon[] {
  const place = (bands: readonly Band[], key: string) => bands.findIndex((band) => band.key === key);
  const ordered = flows
    .filter(({ value }) => value > 0)
    .sort((a, b) => place(sources, a.source) - place(sources, b.source) || place(sinks, a.sink) - place(sinks, b.sink));

  /** The end of every ribbon at one side, in the order of `ordered`. */
  const stack = (side: 'source' | 'sink', bands: readonly Band[]) => {
    const ends: { top: number; height: number }[] = [];
    for (const band of bands) {
      const own = ordered.flatMap((flow, index) => (flow[side] === band.key ? [index] : []));
      let { top } = band;
      shareBand(
        own.map((index) => ordered[index]!.value),
        band,
      ).forEach((height, position) => {
        ends[own[position]!] = { top, height };
        top += height;
      });
    }
    return ends;
  };
  const starts = stack('source', sources);
  const ends = stack('sink', sinks);
  return ordered
    .map(({ source, value }, index) => ({
      source,
      value,
      sourceTop: starts[index]!.top,
      sourceHeight: starts[index]!.height,
      sinkTop: ends[index]!.top,
      sinkHeight: ends[index]!.height,
    }))
    .sort((a, b) => b.value - a.value);
}

export type SankeyLayout = { sources: Band[]; sinks: Band[]; /** Largest first, so that thin ones lie on top. */ ribbons: Ribbon[] };

export function getSankeyLayout(flows: readonly Flow[], height: number): SankeyLayout {
  const sources = getBands(flows, 'source', ['1', '3', '4'], height);
  const sinks = getBands(flows, 'sink', ['0', '2', GRID_SALE], height);
  return { sources, sinks, ribbons: getRibbons(flows, sources, sinks) };
}

/** Ribbons bend at this share of their way. */
const BEND = 0.35;
export const RIBBON_START = 18;

export function toRibbonPath({ sourceTop, sourceHeight, sinkTop, sinkHeight }: Ribbon, span: number): string {
  const [start, bend, end] = [RIBBON_START, RIBBON_START + BEND * span, RIBBON_START + span];
  const [sourceEnd, sinkEnd] = [sourceTop + sourceHeight, sinkTop + sinkHeight];
  return (
    `M${start} ${sourceTop}C${bend} ${sourceTop} ${bend} ${sinkTop} ${end} ${sinkTop}` +
    `V${sinkEnd}C${bend} ${sinkEnd} ${bend} ${sourceEnd} ${start} ${sourceEnd}Z`
  );
}

/** How far down its way a ribbon's edge is at a share of the span. */
function getDescent(share: number): number {
  let [low, high] = [0, 1];
  for (let round = 0; round < 20; round += 1) {
    const t = (low + high) / 2;
    const x = 3 * BEND * t * (1 - t) + t ** 3;
    if (x < share) low = t;
    else high = t;
  }
  return 3 * low ** 2 - 2 * low ** 3;
}

/** How far beside a thin ribbon a finger may land. */
const REACH = 14;

/** The ribbon under a touch: the topmost that it hits, else the nearest within reach. */
export function findRibbon(ribbons: readonly Ribbon[], { x, y }: Point, span: number): Ribbon | null {
  const descent = getDescent(Math.min(1, Math.max(0, (x - RIBBON_START) / span)));
  let found: Ribbon | null = null;
  let nearest = REACH;
  for (const ribbon of ribbons) {
    const top = ribbon.sourceTop + (ribbon.sinkTop - ribbon.sourceTop) * descent;
    const bottom = top + ribbon.sourceHeight + (ribbon.sinkHeight - ribbon.sourceHeight) * descent;
    const distance = Math.max(top - y, y - bottom, 0);
    if (distance > nearest) continue;
    found = ribbon;
    nearest = distance;
  }
  return found;
}

/** Moves labels apart so that neighbours keep their distance and none leaves the range. */
export function distributeLabelYs(wished: readonly number[], min: number, max: number, gap: number): number[] {
  const ys = [...wished];
  const pushDown = () => {
    for (let index = 1; index < ys.length; index += 1) ys[index] = Math.max(ys[index]!, ys[index - 1]! + gap);
  };
  if (ys.length === 0) return ys;
  const last = ys.length - 1;
  ys[0] = Math.min(max, Math.max(min, ys[0]!));
  pushDown();
  if (ys[last]! <= max) return ys;
  ys[last] = max;
  for (let index = last - 1; index >= 0; index -= 1) ys[index] = Math.min(ys[index]!, ys[index + 1]! - gap);
  if (ys[0]! >= min) return ys;
  ys[0] = min;
  pushDown();
  return ys.map((y) => Math.min(max, Math.max(min, y)));
}
