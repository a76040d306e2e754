import type { Connectivity, ReachabilityProbe } from './types';

/** Browsers tell by themselves whether they are connected. */
export function configureReachability(_probe: ReachabilityProbe) {}

const read = (): Connectivity => ({ isConnected: navigator.onLine ?? null });

export async function getConnectivity(): Promise<Connectivity> {
  return read();
}

export function subscribeConnectivity(listener: (state: Connectivity) => void): () => void {
  const tell = () => listener(read());
  window.addEventListener('online', tell);
  window.addEventListener('offline', tell);
  tell();
  return () => {
    window.removeEventListener('online', tell);
    window.removeEventListener('offline', tell);
  };
}
