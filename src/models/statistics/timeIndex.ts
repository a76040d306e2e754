import { isEmpty, readNumber } from '@/lib/read';
import { formatPeriodKey, type Period, type Zone } from '@/lib/siteTime';
import type { ChartPoint } from '@/services/api/statistics';

/** The time of a point as the service wrote it; null for a point without one, which belongs to no chart. */
export function getPointKey({ timeStampStr, timeStamp }: ChartPoint): string | number | null {
  if (!isEmpty(timeStampStr)) return timeStampStr;
  return readNumber(timeStamp) ?? null;
}

/** What a point adds to a bar: what is no number adds nothing. */
export const toValue = ({ value }: ChartPoint) => Number(value) || 0;

const compareText = (one: string, other: string) => Number(one > other) - Number(one < other);

/** For charts of two series: where the first one lacks a time, the second would else append it. */
export const inOrderOfTime = (points: readonly ChartPoint[]) =>
  [...points].sort((one, other) => compareText(String(getPointKey(one)), String(getPointKey(other))));

/** Of the points with one label the last one counts, unless they are different instants: when clocks go back, an hour comes twice. */
export const dropRepeated = (points: readonly ChartPoint[], getLabel: (point: ChartPoint) => unknown) => [
  ...new Map(points.map((point) => [`${getLabel(point)} ${point.timeStamp}`, point])).values(),
];

export type TimeIndex = { times: string[]; positionOf: (point: ChartPoint) => number | undefined };

/** The labels of the points, each once, in the order of the answer, and where on them a point lies. */
export function buildTimeIndex(points: readonly ChartPoint[], period: Period, zone?: Zone): TimeIndex {
  const positions = new Map<string, number>();
  const getLabel = (point: ChartPoint) => {
    const key = getPointKey(point);
    return key === null ? '' : formatPeriodKey(period, key, zone);
  };
  for (const label of points.map(getLabel)) {
    if (label && !positions.has(label)) positions.set(label, positions.size);
  }
  return { times: [...positions.keys()], positionOf: (point) => positions.get(getLabel(point)) };
}

/** One value for each label; `read` gives the value of a point, from the one that its label holds so far. */
export function fillSeries<T>({ times, positionOf }: TimeIndex, points: readonly ChartPoint[], start: T, read: (point: ChartPoint, previous: T) => T): T[] {
  const values = times.map(() => start);
  for (const point of points) {
    const position = positionOf(point);
    if (position !== undefined) values[position] = read(point, values[position]!);
  }
  return values;
}
