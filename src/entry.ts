// Must come first: it keeps live reload working in the browser.
import '@expo/metro-runtime';
import { launch } from '@/platform/launch';
import { readStatusAhead } from '@/queries/homeRunStatus';
import { useAuthStore } from '@/stores/auth';
import { restoreSession } from '@/stores/session';
import { useSiteStore } from '@/stores/site';
import { canLoadSiteData } from '@/stores/siteRecords';

/** The live figures of the user's site are asked for while the screens are still loading. */
async function prepare() {
  await restoreSession();
  if (!useAuthStore.getState().user.token) return null;
  const { site } = useSiteStore.getState();
  if (site && canLoadSiteData(site)) readStatusAhead(site.containerId);
  return '/home';
}

launch(prepare(), () => require('expo-router/entry'));
