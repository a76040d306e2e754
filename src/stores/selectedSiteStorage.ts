/*
 * Keeps one selected site for each user id in the plain store, as JSON. Both functions build the
 * same key, do nothing without an id and swallow storage errors, so callers get null or a choice
 * that isn't kept, not a rejection.
 */
import { toText } from '@/lib/text';
import { plainStore } from '@/platform/storage';
import type { SelectedSite } from './site';

/**
 * The number 42 and the text " 42 " give the same key. Null, undefined and blanks give an empty
 * text, which callers take as nobody.
 */
const keyOf = (userId: unknown) => {
  const id = String(userId ?? '').trim();
  return id && `quon:selectedSite:${id}`;
};

/** Remembers the user's site, or forgets it when there is none. */
export async function persistSelectedSite(userId: unknown, site: SelectedSite | null): Promise<void> {
  const key = keyOf(userId);
  if (!key) return;
  try {
    if (!site) await plainStore.deleteItem(key);
    else {
      // Missing values become null here, since JSON would drop undefined fields.
      const { containerId, containerName, status = null, timezone = null } = site;
      await plainStore.setItem(key, JSON.stringify({ containerId, containerName, status, timezone }));
    }
  } catch {
    // The choice then lasts for this run only.
  }
}

export async function loadPersistedSelectedSite(userId: unknown): Promise<SelectedSite | null> {
  const key = keyOf(userId);
  if (!key) return null;
  try {
    const stored = JSON.parse((await plainStore.getItem(key)) ?? 'null') as Partial<SelectedSite> | null;
    // Covers a missing entry, which was parsed as null, and a stored site with a blank id.
    if (!String(stored?.containerId ?? '').trim()) return null;
    const { containerId, containerName, status = null, timezone = null } = stored!;
    return { containerId: containerId!, containerName: toText(containerName), status, timezone };
  } catch {
    // Unreadable JSON counts as no stored site.
    return null;
  }
}
