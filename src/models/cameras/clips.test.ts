import { describe, expect, it } from 'vitest';
import { formatDuration, formatHms, getProgress, groupClips, readClips } from './clips';

describe('recordings', () => {
  const at = (hour: number, minute: number) => new Date(2024, 2, 10, hour, minute).getTime();
  const clip = (hour: number, minute: number, more = {}) => ({
    startTimeMs: at(hour, minute),
    endTimeMs: at(hour, minute) + 60_000,
    source: 'cloud' as const,
    ...more,
  });

  it('keeps what can be played from the chosen place, latest first', () => {
    const answer = [
      clip(10, 0),
      clip(10, 20, { source: 'elsewhere', coverPic: 7 }),
      clip(9, 40, { startTimeMs: String(at(9, 40)) }),
      clip(8, 0, { source: 'device' }),
      clip(7, 0, { endTimeMs: at(7, 0) }),
      null,
    ];
    expect(readClips(answer, 'cloud').map(({ startTimeMs, coverPic }) => [startTimeMs, coverPic])).toEqual(
      [at(10, 20), at(10, 0), at(9, 40)].map((time) => [time, undefined]),
    );
    expect(readClips({ list: [] }, 'cloud')).toEqual([]);
  });

  it('puts them into rows of three below their hour', () => {
    const sections = groupClips([clip(10, 50), clip(10, 40), clip(9, 30), clip(10, 10), clip(10, 5)]);
    expect(sections.map(({ title, data }) => [title, ...data.map((row) => row.length)])).toEqual([
      ['10:00', 3, 1],
      ['09:00', 1],
    ]);
  });

  it('tells lengths and places', () => {
    expect([formatDuration(0, 125_000), formatDuration(0, 3_725_000), formatDuration(5, 0)]).toEqual(['2\'05"', '62\'05"', '0\'00"']);
    expect([formatHms(65), formatHms(3725), formatHms(0)]).toEqual(['1:05', '1:02:05', '0:00']);
    const hour = { startTimeMs: 1000, endTimeMs: 3_601_000 };
    expect([getProgress(hour, 0), getProgress(hour, 31_500), getProgress(hour, 9_999_999)]).toEqual([
      { total: 3600, played: 0 },
      { total: 3600, played: 30 },
      { total: 3600, played: 3600 },
    ]);
  });
});
