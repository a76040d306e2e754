import { STATISTICS_MS } from '@/queries/energy';
import { useLiveQuery } from '@/queries/useLiveQuery';

/** The service's answer to a choice; a choice with a gap asks nothing, and has nothing to show. */
export function useChartAnswer<T>(name: string, choice: readonly (string | number)[], read: (signal: AbortSignal) => Promise<T>) {
  const enabled = !choice.includes('');
  const { data, state, refresh } = useLiveQuery({ key: ['chart', name, ...choice], read, everyMs: STATISTICS_MS, enabled });
  return {
    answer: data,
    isLoading: enabled && state === 'loading',
    /** Asks again; only there when the chart could not be read. */
    retry: state === 'failed' ? () => void refresh() : undefined,
  };
}
