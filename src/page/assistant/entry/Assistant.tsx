import { usePathname } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useWindowDimensions } from 'react-native';
import { useIsPageCovered } from '@/components/ui/modalStack';
import { useAuthStore } from '@/stores/auth';
import { useSiteStore } from '@/stores/site';
import { AiAssistantEntry } from './AiAssistantEntry';
import { DEFAULT_AI_ASSISTANT_DOCK_POSITION, shouldShowAiAssistantEntry } from './dock';
import { useEnergyAgentH5Preload } from './useEnergyAgentH5Preload';
import { useEnergyAgentWarmup } from './useEnergyAgentWarmup';

/** A chart that has the whole screen writes up to its edges, and nothing there can be scrolled from below the button. */
const CHART_PAGE = '/page/fullscreen';
/** Turns the phone when one of its charts takes the whole screen. */
const TURNING_PAGE = '/page/webview/ecology';
/** A lying phone is lower than this, a window on a computer hardly ever. */
const LYING_HEIGHT = 600;

/** What the app does for the assistant while it is closed: its back end is prepared, its page loaded, its button offered. */
export function Assistant({ isEnabled }: { isEnabled: boolean }) {
  const { t } = useTranslation();
  const path = usePathname();
  const { width, height } = useWindowDimensions();
  const token = useAuthStore((state) => state.user.token ?? '');
  const deviceId = useAuthStore((state) => state.deviceId ?? '');
  const isSignInRead = useAuthStore((state) => state.authInitialized);
  const sites = useSiteStore((state) => state.allSiteList);
  const isCovered = useIsPageCovered();
  const [dockPosition, setDockPosition] = useState(DEFAULT_AI_ASSISTANT_DOCK_POSITION);

  useEnergyAgentWarmup(isSignInRead, token, deviceId);
  const openAiAssistant = useEnergyAgentH5Preload(isEnabled && isSignInRead, token, deviceId, path);

  const isChartShown = path === CHART_PAGE || (path === TURNING_PAGE && width > height && height < LYING_HEIGHT);
  // It would lie over the sheet as well.
  if (!isEnabled || isCovered || isChartShown || !shouldShowAiAssistantEntry(token, path, sites)) return null;
  return (
    <AiAssistantEntry
      accessibilityLabel={t('aiAssistant.entryLabel')}
      dockPosition={dockPosition}
      onDockPositionChange={setDockPosition}
      onPress={() => void openAiAssistant()}
    />
  );
}
