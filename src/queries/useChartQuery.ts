import { useEffect, useState } from 'react';
import type { QueryKey } from '@tanstack/react-query';
import { STATISTICS_MS } from './energy';
import { useLiveQuery } from './useLiveQuery';

const BURST_MS = 300;

/** A burst of changes counts twice at most: with its first and with its last. */
function useCalmed<T>(key: string, value: T): T {
  const [held, setHeld] = useState({ key, value, since: performance.now() });
  const now = performance.now();
  const rest = held.key === key ? 0 : held.since + BURST_MS - now;
  const isDue = held.key !== key && rest <= 0;
  if (isDue) setHeld({ key, value, since: now });
  useEffect(() => {
    if (rest <= 0) return undefined;
    const timer = setTimeout(() => setHeld({ key, value, since: performance.now() }), rest);
    return () => clearTimeout(timer);
    // eslint-disable-next-line react-hooks/exhaustive-deps -- the value goes with its key, and time passes in every render
  }, [key, held]);
  return isDue ? value : held.value;
}

type Options<T> = {
  /** What the chart shows: its kind, its time, its site or device. */
  key: QueryKey;
  read: (signal: AbortSignal) => Promise<T>;
  enabled?: boolean;
  /** While this stays the same, the last chart stays until the new one is there. Its data must tell what they are. */
  keepWhile?: string;
};

/** The data of a chart. What was asked before never shows under a new choice. */
export function useChartQuery<T>({ key, read, enabled = true, keepWhile }: Options<T>) {
  const text = JSON.stringify(key);
  const asked = useCalmed(text, { text, key, read, enabled });
  const query = useLiveQuery({
    key: ['chart', ...asked.key],
    read: asked.read,
    holds: 'record',
    everyMs: STATISTICS_MS,
    inBackground: true,
    enabled: enabled && asked.enabled,
  });
  const isCurrent = asked.text === text;
  const answer = isCurrent ? query.data : undefined;

  const [kept, setKept] = useState({ answer, keepWhile });
  if (answer !== undefined && (answer !== kept.answer || keepWhile !== kept.keepWhile)) setKept({ answer, keepWhile });
  const state = isCurrent ? query.state : 'loading';
  const isWaiting = enabled && state === 'loading';
  const last = answer ?? (isWaiting && keepWhile !== undefined && keepWhile === kept.keepWhile ? kept.answer : undefined);
  const hasFailed = isCurrent && Boolean(query.error);
  return {
    /** The chart on a device's page: a failed refresh takes it away. */
    data: hasFailed ? undefined : last,
    /** The chart in full screen, which stays. */
    last,
    isLoading: isWaiting && last === undefined,
    hasFailed,
    state,
    error: query.error,
    refresh: query.refresh,
  };
}
