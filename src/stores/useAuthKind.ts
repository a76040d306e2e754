import { useEffect, useState } from 'react';
import { ensureAuthTypeReady, getAuthType } from '@/services/serverArea';

/** Whether an owner or an installer is signed in. */
export function useAuthKind() {
  const [authType, setAuthType] = useState(getAuthType);
  useEffect(() => {
    let isMounted = true;
    void ensureAuthTypeReady().then(() => isMounted && setAuthType(getAuthType()));
    return () => {
      isMounted = false;
    };
  }, []);
  return authType;
}
