import { focusManager, onlineManager, QueryClient, type Query, type QueryKey } from '@tanstack/react-query';
import { AppState } from 'react-native';
import i18n from '@/i18n';
import { subscribeConnectivity } from '@/platform/connectivity';
import { isDeliberate } from '@/services/answers';
import { quietly } from '@/services/networkNotice';

export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      // A question asked offline fails like any other, and is asked again when the connection is back.
      networkMode: 'always',
      refetchOnReconnect: true,
      staleTime: 10_000,
      gcTime: 300_000,
      // What the service said on purpose, it says again.
      retry: (failures, error) => failures < 1 && !isDeliberate(error),
    },
    mutations: { networkMode: 'always' },
  },
});

/** Tells the cache, once for the app's whole run, when the app is in the foreground, the phone connected and the language another. */
export function followApp() {
  AppState.addEventListener('change', (state) => {
    const isActive = state === 'active';
    // What a screen has asked for is broken off in the background and asked anew on return.
    if (!isActive) void queryClient.cancelQueries({ type: 'active' });
    focusManager.setFocused(isActive);
  });
  subscribeConnectivity(({ isConnected }) => onlineManager.setOnline(isConnected !== false));
  // The service answers in the language of the interface.
  i18n.on('languageChanged', () => void queryClient.invalidateQueries());
}

export const findQuery = (queryKey: QueryKey): Query | undefined => queryClient.getQueryCache().find({ queryKey, exact: true });

const awaited = new WeakSet<Query>();

/** The user has asked for this answer: when it fails again, they are told. */
export function expectAnswer(queryKey: QueryKey) {
  const query = findQuery(queryKey);
  if (query) awaited.add(query);
}

/** Reads an answer for the cache. What the app repeats by itself after a failure raises no notice about the network. */
export function readForCache<T>({ queryKey, signal }: { queryKey: QueryKey; signal: AbortSignal }, read: (signal: AbortSignal) => Promise<T>): Promise<T> {
  const query = findQuery(queryKey);
  const isRepeated = query !== undefined && query.state.errorUpdatedAt > query.state.dataUpdatedAt && !awaited.delete(query);
  return isRepeated ? quietly(signal, read) : read(signal);
}
