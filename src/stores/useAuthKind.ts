import { useSyncExternalStore } from 'react';
import { getAuthType, subscribeAuthType } from '@/services/serverArea';

/** Whether an owner or an installer is signed in; follows every sign-in. */
export const useAuthKind = () => useSyncExternalStore(subscribeAuthType, getAuthType);
