import { useEffect, useState, useSyncExternalStore } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import Animated, { FadeInUp, FadeOutUp } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { subscribeConnectivity } from '@/platform/connectivity';
import { clearNetworkNotice, getNetworkNoticeState, subscribeNetworkNotice } from '@/services/networkNotice';

const SHOWN_MS = 3000;

const looks = {
  offline: { text: 'offline.networkErrorNotice', icon: 'wifi-off', border: 'rgba(148,163,184,0.42)', holder: 'rgba(148,163,184,0.2)' },
  server: { text: 'offline.serverErrorNotice', icon: 'server-off', border: 'rgba(255,255,255,0.16)', holder: colors.raised },
  timeout: { text: 'offline.timeoutNotice', icon: 'wifi-off', border: 'rgba(255,255,255,0.16)', holder: colors.raised },
  notFound: { text: 'offline.notFoundNotice', icon: 'magnify-close', border: 'rgba(255,255,255,0.16)', holder: colors.raised },
} as const satisfies Record<string, { text: string; icon: IconName; border: string; holder: string }>;

/** A banner for a lost network or a failing service; each notice goes by itself. */
export function GlobalNetworkNotice() {
  const { t } = useTranslation();
  const { top } = useSafeAreaInsets();
  const notice = useSyncExternalStore(subscribeNetworkNotice, getNetworkNoticeState, getNetworkNoticeState);
  const [isOffline, setOffline] = useState(false);
  const [isOfflineDismissed, setOfflineDismissed] = useState(false);

  useEffect(
    () =>
      subscribeConnectivity(({ isConnected }) => {
        setOffline(isConnected === false);
        if (isConnected !== false) setOfflineDismissed(false);
      }),
    [],
  );

  const mode = isOffline && !isOfflineDismissed ? 'offline' : notice.visible ? notice.mode : null;

  useEffect(() => {
    if (!mode) return undefined;
    const timer = setTimeout(() => (mode === 'offline' ? setOfflineDismissed(true) : clearNetworkNotice(mode)), SHOWN_MS);
    return () => clearTimeout(timer);
  }, [mode]);

  if (!mode) return null;
  const { text, icon, border, holder } = looks[mode];
  return (
    <Animated.View
      key={mode}
      entering={FadeInUp.duration(160)}
      exiting={FadeOutUp.duration(160)}
      pointerEvents="none"
      style={{ position: 'absolute', top: top + 10, left: 16, right: 16, zIndex: 950 }}
    >
      <View role="alert" style={{ borderRadius: 16, borderWidth: 1, borderColor: border, backgroundColor: 'rgba(230, 162, 60, 0.9)', overflow: 'hidden' }}>
        <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12, backgroundColor: 'rgba(0,0,0,0.5)' }}>
          <View style={{ width: 32, height: 32, borderRadius: 16, alignItems: 'center', justifyContent: 'center', backgroundColor: holder }}>
            <Icon name={icon} size={18} />
          </View>
          <Text kind="label" flex={1}>
            {t(text)}
          </Text>
        </View>
      </View>
    </Animated.View>
  );
}
