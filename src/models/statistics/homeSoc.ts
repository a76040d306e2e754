import { isEmpty, readNumber } from '@/lib/read';
import { formatPeriodKey, type Zone } from '@/lib/siteTime';
import type { SocRow } from '@/services/api/home';

/** 0 standby, 1 charging, 2 discharging. */
type SocState = 0 | 1 | 2;

export type HomeSocRow = SocRow & { unit?: string | null };

/** One curve of the battery's charge, in pieces that tell what the battery did. */
export type HomeSocChartData = {
  times: string[];
  charging: (number | null)[];
  discharging: (number | null)[];
  standby: (number | null)[];
  states: SocState[];
  unit: string;
};

const DAY = 86_400_000;
/** Smaller time stamps count seconds. */
const FIRST_MS = 1_000_000_000_000;
const seriesOfState = ['standby', 'charging', 'discharging'] as const;

export const createEmptyHomeSocChartData = (): HomeSocChartData => ({ times: [], charging: [], discharging: [], standby: [], states: [], unit: '' });

function getTime({ timeStamp, timestamp, timeStampStr }: HomeSocRow): number {
  const stamp = readNumber(timeStamp ?? timestamp) ?? 0;
  if (stamp > 0) return stamp < FIRST_MS ? stamp * 1000 : stamp;
  return Date.parse(String(timeStampStr ?? '').replace(' ', 'T')) || 0;
}

const isState = (value: number): value is SocState => value === 0 || value === 1 || value === 2;

/** The last 24 hours. */
export function transformHomeSocRows(rows: readonly HomeSocRow[], zone: Zone, now = Date.now()): HomeSocChartData {
  const points = rows
    .map((row) => ({ time: getTime(row), value: isEmpty(row.value) ? null : Number(row.value), state: Number(row.status) }))
    .filter(({ time, value, state }) => time >= now - DAY && time <= now && (value === null || Number.isFinite(value)) && isState(state))
    .sort((a, b) => a.time - b.time);

  const data: HomeSocChartData = {
    times: points.map(({ time }) => formatPeriodKey('hour', time, zone)),
    charging: points.map(() => null),
    discharging: points.map(() => null),
    standby: points.map(() => null),
    states: points.map(({ state }) => state as SocState),
    unit: rows[0]?.unit || '',
  };
  // Where nothing was measured, the curve has a gap.
  const values = points.map(({ value }) => (value === null ? null : Math.min(100, Math.max(0, value))));
  // The piece up to the next point belongs to the state it began in, so the pieces join.
  data.states.forEach((state, index) => {
    const isAlone = values.length === 1;
    if (index === values.length - 1 && !isAlone) return;
    const series = data[seriesOfState[state]];
    series[index] = values[index]!;
    if (!isAlone) series[index + 1] = values[index + 1]!;
  });
  return data;
}
