import { closeOverlays } from '@/components/ui/modalStack';
import { wait } from '@/lib/wait';

/** A link may say which thing it is about; anything else could put a stranger's words or values into a page. */
const ID_NAMES = ['containerId', 'homeId', 'siteId', 'id'];
const ID = /^[\w-]{1,64}$/;

/**
 * Called for links that reach the phone's app from outside: keeps the path and the ids.
 * Within the app, and for an address typed into a browser, nothing changes.
 */
export async function redirectSystemPath({ path, initial }: { path: string; initial: boolean }): Promise<string> {
  if (!initial) {
    closeOverlays();
    // A closing dialog may leave its page: that comes before the link's page opens.
    await wait(0);
  }
  const [address = '', query = ''] = path.split('#', 1)[0]!.split('?', 2);
  const given = new URLSearchParams(query);
  const kept = ID_NAMES.filter((name) => ID.test(given.get(name) ?? '')).map((name) => `${name}=${given.get(name)}`);
  return [address, ...(kept.length > 0 ? [kept.join('&')] : [])].join('?');
}
