import { useLocalSearchParams } from 'expo-router';
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { hasEarlierScreen, leaveScreen } from '@/hooks/navigation';
import { Button } from '@/components/ui/Button';
import { GradientFill } from '@/components/ui/GradientFill';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { wait } from '@/lib/wait';
import { getConnectivity, subscribeConnectivity } from '@/platform/connectivity';
import { isServiceDown } from '@/queries/common';
import { refreshSiteList, refreshUnread } from '@/stores/session';

export function OfflinePage() {
  const { t } = useTranslation();
  const isServer = useLocalSearchParams().type === 'server';
  const [isBusy, setBusy] = useState(false);

  useEffect(() => {
    if (isServer) return undefined;
    // The first report is the present state, not a change.
    let isChange = false;
    const stop = subscribeConnectivity(({ isConnected }) => {
      if (isChange && isConnected !== false && !hasEarlierScreen()) leaveScreen();
      isChange = true;
    });
    return stop;
  }, [isServer]);

  async function retry() {
    setBusy(true);
    try {
      const isUnreachable = (await getConnectivity()).isConnected === false || (isServer && (await isServiceDown()));
      if (isUnreachable) {
        // The answer is there at once; without a pause the tap would seem to do nothing.
        await wait(600);
        return;
      }
      await Promise.allSettled([refreshSiteList(), refreshUnread()]);
      leaveScreen();
    } catch (error) {
      console.error(error);
    } finally {
      setBusy(false);
    }
  }

  return (
    <View style={{ flex: 1, backgroundColor: '#111111' }}>
      <GradientFill from="#505055" to="#111111" />
      <View style={{ flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 32 }}>
        <Icon name={isServer ? 'server-off' : 'wifi-off'} size={100} color="#999" />
        <Text role="heading" aria-level={1} kind="title">
          {t(isServer ? 'offline.serverErrorTitle' : 'offline.title')}
        </Text>
        <Text textAlign="center" color="#B8B8B8">
          {t(isServer ? 'offline.serverErrorMessage' : 'offline.message')}
        </Text>
        <Button label={t(isBusy ? 'common.loading' : 'offline.retry')} disabled={isBusy} onPress={() => void retry()} style={{ minWidth: 160 }} />
      </View>
    </View>
  );
}
