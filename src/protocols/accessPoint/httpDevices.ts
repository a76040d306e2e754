import { toText } from '@/lib/text';
import type { WifiCredentials } from '../wifiNetworks';

export const ANSWER_LIMIT_MS = 10_000;

/** "ended": the caller's signal ended it. */
export type SendOutcome = 'sent' | 'failed' | 'timedOut' | 'ended';

/** One request to the device; any answer with a status of success is a yes, whatever it says. */
type Ask<Query> = (query: Query, options: { signal: AbortSignal }) => Promise<unknown>;

/** Asks until the device answers or its time is over: a request left open would keep the whole app on the device's Wi-Fi. */
async function send<Query>(ask: Ask<Query>, query: Query, ended?: AbortSignal): Promise<SendOutcome> {
  if (ended?.aborted) return 'ended';
  const abort = new AbortController();
  return new Promise((resolve) => {
    const finish = (outcome: SendOutcome) => {
      clearTimeout(timer);
      ended?.removeEventListener('abort', end);
      resolve(outcome);
      abort.abort();
    };
    const end = () => finish('ended');
    const timer = setTimeout(() => finish('timedOut'), ANSWER_LIMIT_MS);
    ended?.addEventListener('abort', end);
    ask(query, { signal: abort.signal }).then(
      () => finish('sent'),
      () => finish('failed'),
    );
  });
}

/** Tells a circuit breaker the home's Wi-Fi, over the breaker's own. */
export function configureBreaker(
  ask: Ask<{ ssid: string; wifi_password: string }>,
  { ssid, password }: WifiCredentials,
  ended?: AbortSignal,
): Promise<SendOutcome> {
  return send(ask, { ssid, wifi_password: password }, ended);
}

function readHost(serviceAddress: string): { host: string; port: string } | null {
  try {
    const { hostname, port, protocol } = new URL(serviceAddress);
    return hostname ? { host: hostname, port: port || (protocol === 'https:' ? '443' : '80') } : null;
  } catch {
    return null;
  }
}

/** Tells a socket the home's Wi-Fi and the service that it shall report to. Without the site's time zone or a good address of the service nothing is sent. */
export async function configureSocket(
  ask: Ask<{ ssid: string; pass: string; host: string; port: string }>,
  { ssid, password }: WifiCredentials,
  { siteTimezone, serviceAddress }: { siteTimezone: string | null | undefined; serviceAddress: string },
  ended?: AbortSignal,
): Promise<SendOutcome | 'noTimezone' | 'badServiceAddress'> {
  if (!toText(siteTimezone)) return 'noTimezone';
  const service = readHost(serviceAddress);
  if (!service) return 'badServiceAddress';
  return send(ask, { ssid, pass: password, ...service }, ended);
}
