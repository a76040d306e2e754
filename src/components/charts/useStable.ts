import { useState } from 'react';
import { toggled } from '@/lib/toggled';

function isSame(a: unknown, b: unknown): boolean {
  if (Object.is(a, b)) return true;
  if (Array.isArray(a) && Array.isArray(b)) return a.length === b.length && a.every((value, index) => isSame(value, b[index]));
  if (typeof a !== 'object' || typeof b !== 'object' || !a || !b || Array.isArray(a) || Array.isArray(b)) return false;
  const [one, other] = [a, b] as Record<string, unknown>[];
  const keys = Object.keys(a);
  return keys.length === Object.keys(b).length && keys.every((key) => isSame(one![key], other![key]));
}

/** The same record as long as its contents stay the same, however often the caller builds it anew. */
export function useStable<T>(value: T): T {
  const [kept, setKept] = useState(value);
  if (isSame(kept, value)) return kept;
  setKept(value);
  return value;
}

/** Which series the legend has switched off; new data shows all again. */
export function useHiddenSeries(data: unknown): [hidden: readonly number[], toggle: (index: number) => void] {
  const [state, setState] = useState<{ data: unknown; hidden: readonly number[] }>({ data, hidden: [] });
  const hidden = state.data === data ? state.hidden : [];
  const toggle = (index: number) => setState({ data, hidden: toggled(hidden, index) });
  return [hidden, toggle];
}
