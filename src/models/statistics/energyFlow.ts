import { readOr } from '@/lib/read';
import { normalizeData, type Period, type TimeRange } from '@/lib/siteTime';
import type { Id } from '@/services/api/calls';
import { requireRecords, requireSuccess } from '@/services/answers';
import { fetchEleStatistics, listElectricityFlow, type ChartRequest, type SankeyFlowRow } from '@/services/api/statistics';
import type { ApiEnvelope } from '@/services/request';

export const loadEnergyFlow = async (request: ChartRequest, signal?: AbortSignal): Promise<SankeyFlowRow[]> =>
  requireRecords(await listElectricityFlow(request, signal));

/** As an answer of the service, for pages that take a failure for an empty chart. */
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
    const data = await loadEnergyFlow({ timeRangeType, startTime, endTime, homeId, deviceId });
    return { code: '200', success: true, data };
  });
}

/** The site's electricity of the day, the month, the year and in total, each with its unit. */
export const loadEleStatistics = async (homeId: Id, signal?: AbortSignal): Promise<Record<string, unknown> | null> =>
  normalizeData(requireSuccess(await fetchEleStatistics(homeId, signal))) ?? null;

export const getEleStatistics = (homeId: Id) => readOr('getEleStatistics', null, () => loadEleStatistics(homeId));
