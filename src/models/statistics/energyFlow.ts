import { readOr } from '@/lib/read';
import { normalizeData, type Period, type TimeRange } from '@/lib/siteTime';
import type { Id } from '@/services/api/calls';
import { fetchEleStatistics, listElectricityFlow, type SankeyFlowRow } from '@/services/api/statistics';
import type { ApiEnvelope } from '@/services/request';

export function getEnergyFlowSankey(
  _period: Period | undefined,
  startTime: number,
  endTime: number,
  timeRangeType: TimeRange['timeRangeType'],
  homeId: Id,
  deviceId?: Id,
): Promise<ApiEnvelope<SankeyFlowRow[]>> {
  const refuse = (error: unknown) => ({ code: '500', success: false, msg: String(error), data: [] });
  return readOr<ApiEnvelope<SankeyFlowRow[]>>('getEnergyFlowSankey', refuse, async () => {
    const answer = await listElectricityFlow({ timeRangeType, startTime, endTime, homeId, deviceId });
    return { ...answer, data: answer.data || [] };
  });
}

/** The site's electricity of the day, the month, the year and in total, each with its unit. */
export const getEleStatistics = (homeId: Id): Promise<Record<string, unknown> | null> =>
  readOr('getEleStatistics', null, async () => {
    const { data } = await fetchEleStatistics(homeId);
    return normalizeData(data) ?? null;
  });
