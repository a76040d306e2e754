import { useEffect, useRef } from 'react';
import type { Encryption } from '@/services/encryption';

/** The keys of one page; their exchange starts when the page opens. The ciphers load only then. */
export function useEncryption(): () => Promise<Encryption> {
  const context = useRef<Promise<Encryption> | null>(null);
  const get = useRef(() => {
    context.current ??= import('@/services/encryption')
      .then((module) => new module.Encryption())
      .catch((error: unknown) => {
        // A load that was lost is tried again by the next save.
        context.current = null;
        throw error;
      });
    return context.current;
  }).current;
  useEffect(() => {
    get().catch(() => {});
  }, [get]);
  return get;
}
