import NetInfo from '@react-native-community/netinfo';
import type { Connectivity, ReachabilityProbe } from './types';

export function configureReachability({ url, longIntervalMs, shortIntervalMs, timeoutMs }: ReachabilityProbe) {
  NetInfo.configure({
    // Android's own verdict would stand in for the probe.
    useNativeReachability: false,
    reachabilityUrl: url,
    reachabilityTest: async (response) => response.status === 200,
    reachabilityLongTimeout: longIntervalMs,
    reachabilityShortTimeout: shortIntervalMs,
    reachabilityRequestTimeout: timeoutMs,
  });
}

export async function getConnectivity(): Promise<Connectivity> {
  const { isConnected } = await NetInfo.fetch();
  return { isConnected };
}

export function subscribeConnectivity(listener: (state: Connectivity) => void): () => void {
  return NetInfo.addEventListener(({ isConnected }) => listener({ isConnected }));
}
