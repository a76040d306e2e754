import { useTextParams } from '@/hooks/useTextParams';
import { firstText } from '@/lib/read';
import type { PanelId } from '@/queries/panel';
import { useSelectedSiteId } from '@/stores/site';

/** The panel that the address names; without a site it is one of the selected site. */
export function usePanelRoute(): PanelId {
  const { homeId, deviceId } = useTextParams<'homeId' | 'deviceId'>();
  const selected = useSelectedSiteId();
  return { siteId: firstText(homeId, selected), deviceId: firstText(deviceId) };
}
