import { useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ScenesSection } from '@/components/scene/ScenesSection';
import { useLatestRun } from '@/queries/scenes';
import { refreshDevices } from '@/queries/smartHomeDevice';
import { useSiteStore } from '@/stores/site';

const GAP = 8;

/** Three tiles and a half show, so that one sees that they go on. */
function useTiles() {
  const { width } = useWindowDimensions();
  const { left, right } = useSafeAreaInsets();
  return { width: Math.max(78, Math.floor((width - left - right - 56) / 3.5)), gap: GAP };
}

/** The scenes of the home, to be run with a tap. Those of the alarm system have a tab of their own. */
export function HomeScenes({ siteId }: { siteId: string }) {
  const { t } = useTranslation('smartHome');
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  // The devices below show what the run has done so far.
  const { data: run } = useLatestRun(siteId, 'smart_home');
  const shownRun = useRef(run);
  useEffect(() => {
    if (shownRun.current !== undefined && shownRun.current !== run) void refreshDevices(siteId);
    shownRun.current = run;
  }, [run, siteId]);

  return (
    <View style={{ paddingHorizontal: 16, paddingVertical: 12 }}>
      <ScenesSection
        siteId={siteId}
        siteTimezone={siteTimezone}
        isSmartHome
        title={t('智能场景')}
        linkText={t('场景管理')}
        emptyText={t('emptyNoScene')}
        tiles={useTiles()}
      />
    </View>
  );
}
