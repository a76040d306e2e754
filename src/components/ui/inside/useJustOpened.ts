import { useEffect, useState } from 'react';
import { DOUBLE_TAP_MS } from '@/hooks/useOwnTap';

/** True at first: the second tap of a double tap must not answer what the first one has opened. */
export function useJustOpened(isOpen = true): boolean {
  const [isNew, setNew] = useState(true);
  useEffect(() => {
    if (!isOpen) return undefined;
    setNew(true);
    const timer = setTimeout(() => setNew(false), DOUBLE_TAP_MS);
    return () => clearTimeout(timer);
  }, [isOpen]);
  return isNew;
}
