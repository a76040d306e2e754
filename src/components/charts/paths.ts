import { isNumber, type Values } from './scale';

export type Point = { x: number; y: number };
type Projection = { x: (index: number) => number; y: (value: number) => number };

/** Of the points in one pixel column only the first, the lowest, the highest and the last can be seen. */
function thinColumn(column: Point[]): Point[] {
  if (column.length <= 4) return column;
  let low = 0;
  let high = 0;
  column.forEach(({ y }, index) => {
    if (y < column[low]!.y) low = index;
    if (y > column[high]!.y) high = index;
  });
  const kept = [...new Set([0, Math.min(low, high), Math.max(low, high), column.length - 1])];
  return kept.map((index) => column[index]!);
}

/**
 * The unbroken stretches of a curve, thinned to what the pixels can show.
 * `isJoined` tells whether a point is joined to the next one; a point that is joined to none is not drawn.
 */
export function toRuns(values: Values, { x, y }: Projection, isJoined: (index: number) => boolean = () => true): Point[][] {
  const runs: Point[][] = [];
  let run: Point[] = [];
  let column: Point[] = [];
  const flush = () => {
    run.push(...thinColumn(column));
    column = [];
  };
  values.forEach((value, index) => {
    if (!isNumber(value)) return;
    const point = { x: x(index), y: y(value) };
    if (column.length > 0 && Math.floor(column[0]!.x) !== Math.floor(point.x)) flush();
    column.push(point);
    if (isNumber(values[index + 1]) && isJoined(index)) return;
    flush();
    if (run.length > 1) runs.push(run);
    run = [];
  });
  return runs;
}

const write = ({ x, y }: Point) => `${Number(x.toFixed(2))} ${Number(y.toFixed(2))}`;

/** One path for the whole curve, however many gaps it has. */
export const toLinePath = (runs: readonly Point[][]) => runs.map((run) => `M${run.map(write).join('L')}`).join('');

export const toAreaPath = (runs: readonly Point[][], bottom: number) =>
  runs.map((run) => `M${[{ x: run[0]!.x, y: bottom }, ...run, { x: run.at(-1)!.x, y: bottom }].map(write).join('L')}Z`).join('');
