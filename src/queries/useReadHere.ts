import { useState } from 'react';
import type { Asked } from './asked';

type Query = Asked & { data?: unknown; readAt: number; askedAt: number; isAsked: boolean };

/**
 * What was read before this page opened doesn't count: for a form that is saved as a whole, and for what the page says of this very moment.
 * The query must ask at every visit.
 */
export function useReadHere<Q extends Query>(query: Q): Q {
  const [openedAt] = useState(() => Date.now());
  if (query.state !== 'ready' || query.readAt >= openedAt) return query;
  // Nor does a failure from before: the answer is on its way.
  const error = query.askedAt >= openedAt ? query.error : null;
  return { ...query, data: undefined, error, state: error && !query.isAsked ? 'failed' : 'loading' };
}
