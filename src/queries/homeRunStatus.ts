import { requireRecord } from '@/services/answers';
import { getHomeRunStatus, type HomeRunStatus } from '@/services/api/home';
import { onSignOut } from '@/stores/auth';

/** Figures that were asked for ahead pass for live ones no longer than this. */
const FRESH_MS = 10_000;

type Ahead = { siteId: string; askedAt: number; answer: Promise<HomeRunStatus>; status?: HomeRunStatus };

let ahead: Ahead | null = null;

const ask = async (siteId: string, signal?: AbortSignal) => requireRecord(await getHomeRunStatus(siteId, signal));

/** Asks for a site's live figures before there is a screen to show them. */
export function readStatusAhead(siteId: string) {
  const own: Ahead = { siteId, askedAt: Date.now(), answer: ask(siteId) };
  own.answer.then(
    (status) => {
      own.status = status;
    },
    () => {},
  );
  ahead = own;
}

onSignOut(() => {
  ahead = null;
});

const findAhead = (siteId: string) => (ahead?.siteId === siteId && Date.now() - ahead.askedAt < FRESH_MS ? ahead : null);

/** What has already arrived of the figures that were asked for ahead: a screen can begin with them. */
export const peekStatus = (siteId: string): HomeRunStatus | undefined => findAhead(siteId)?.status;

/** A site's live figures. The first read takes those that were asked for ahead, unless that failed. */
export function readStatus(siteId: string, signal?: AbortSignal): Promise<HomeRunStatus> {
  const own = findAhead(siteId);
  ahead = null;
  return own ? own.answer.catch(() => ask(siteId, signal)) : ask(siteId, signal);
}
