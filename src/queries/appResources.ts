import { requireSuccess } from '@/services/answers';
import { getAppResourceUrl, type AppResources } from '@/services/api/appResources';
import { AUTH_TYPE } from '@/services/serverArea';
import { useAuthKind } from '@/stores/useAuthKind';
import { useLiveQuery } from './useLiveQuery';

/** Where the manual and the operation guide for this kind of account are. */
export function useAppResources() {
  const userType = useAuthKind() === AUTH_TYPE.ENGINEER ? 2 : 1;
  return useLiveQuery<AppResources>({
    key: ['appResources', userType],
    read: async () => requireSuccess(await getAppResourceUrl({ userType })) ?? {},
    holds: 'record',
  });
}
