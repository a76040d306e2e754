import { useEffect, useState } from 'react';
import { refreshSiteList } from '@/stores/session';
import { useSiteStore } from '@/stores/site';

/** Whether it is known which sites the user has; before that, a tab cannot say that there are none. */
export function useSiteListReady(): boolean {
  const [isReady, setReady] = useState(() => useSiteStore.getState().siteListValidated);
  useEffect(() => {
    let isMounted = true;
    void refreshSiteList().then(() => isMounted && setReady(true));
    return () => {
      isMounted = false;
    };
  }, []);
  return isReady;
}
