/*
 * Shows one gateway, named by the deviceId route parameter, as a summary card above two tabs. The
 * gateway's detail is loaded here and handed to the card alone; a failed load puts a notice under
 * the card, while the tab row and the chosen tab stay on screen. The tabs are given ids rather
 * than the loaded detail, so they do not wait for it.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppHeader } from '@/components/ui/AppHeader';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { PageBackground } from '@/components/ui/PageBackground';
import { TabRow } from '@/components/ui/TabRow';
import { useTextParams } from '@/hooks/useTextParams';
import { useGatewayDetail } from '@/queries/gateway';
import { useSelectedSiteId } from '@/stores/site';
import { GatewayCard } from './GatewayCard';
import { MeasurePoints } from './MeasurePoints';
import { ZigbeeTab } from './ZigbeeTab';

/** A gateway: what it measures, and the devices that join the home through it. */
export function ZigbeeDeviceInfoPage() {
  const { t } = useTranslation('smartHome');
  const { bottom } = useSafeAreaInsets();
  const { deviceId = '' } = useTextParams<'deviceId'>();
  const siteId = useSelectedSiteId();
  // Just the chosen tab is mounted. Going back from the Zigbee tab therefore unmounts it, and its
  // effect cleanup ends a pairing that is still running.
  const [tab, setTab] = useState<'deviceInfo' | 'zigbee'>('deviceInfo');
  const gateway = useGatewayDetail(deviceId);
  return (
    <PageBackground>
      <AppHeader title={t('设备详情')} />
      <View style={{ flex: 1, gap: 12, padding: 16, paddingTop: 8, paddingBottom: Math.max(bottom, 16) }}>
        <GatewayCard detail={gateway.data} />
        {gateway.state === 'failed' && <LoadFailedNotice of={gateway} />}
        <TabRow
          tabs={[
            { key: 'deviceInfo', label: t('设备信息') },
            { key: 'zigbee', label: t('Zigbee接入') },
          ]}
          activeTab={tab}
          onTabChange={setTab}
        />
        {tab === 'deviceInfo' ? <MeasurePoints gatewayId={deviceId} /> : <ZigbeeTab siteId={siteId} gatewayId={deviceId} />}
      </View>
    </PageBackground>
  );
}
