/*
 * Shows the live state of one charger and offers its controls. One status query feeds everything:
 * its snapshot goes to the pill, the picture and the mode block, and also to useChargingControl,
 * whose result can override what the snapshot says while a charge is being started. The feature
 * tiles stand outside the LoadState, so they do not wait for the status. With the status off, both
 * the tiles and the pull to refresh are gone.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { DeviceScroll } from '@/components/devicePage/DeviceScroll';
import { DevicePicture } from '@/components/devicePictures/DevicePicture';
import { Icon } from '@/components/ui/Icon';
import { LoadState } from '@/components/ui/LoadState';
import { Skeleton } from '@/components/ui/Skeleton';
import { Text } from '@/components/ui/Text';
import { useNavigateOnce } from '@/hooks/navigation';
import { useTextParams } from '@/hooks/useTextParams';
import { toText } from '@/lib/text';
import { getAlarmRoute } from '@/models/alarms/alarmRoute';
import { getLatestChargingPileAlarmMessage } from '@/models/charger/messages';
import { CHARGING_PILE_STATUS_COLORS, getChargingPileCardMode, getChargingPileHeaderStatus, type ChargingPileStatusSnapshot } from '@/models/charger/status';
import { useChargerStatus, useLatestChargerAlarm, type ChargerId } from '@/queries/charger';
import { ChargingPileAlertTicker } from '../picture/ChargingPileAlertTicker';
import { ChargingPileDuration } from '../picture/ChargingPileDuration';
import { ChargingPileEnergyFlow } from '../picture/ChargingPileEnergyFlow';
import { ChargingPileVisualBackground } from '../picture/ChargingPileVisualBackground';
import { resolveChargingPileImage } from '../picture/chargerPicture';
import { FeatureTiles } from './FeatureTiles';
import { ModeBlock } from './ModeBlock';
import { useChargingControl } from './useChargingControl';
import { useConnectorNews } from './useConnectorNews';

/** As high as what it stands for: the button that starts a charge must not come under a finger that is on its way to the tiles below. */
const skeleton = <Skeleton height={520} borderRadius={16} />;

/** What the charger does now, and its buttons to start and stop. */
export function ChargingPileDataTab({ charger }: { charger: ChargerId }) {
  const { t } = useTranslation();
  const status = useChargerStatus(charger);
  const snapshot = status.data;
  // The control gets the snapshot together with the query's askedAt and refresh, so it works from
  // the same reading that the tab shows. Its result goes on to ModeBlock, which draws the buttons.
  const control = useChargingControl({ charger, snapshot, askedAt: status.askedAt, refresh: status.refresh });
  // Called for its effects alone; it gets the snapshot with the time it was read and returns
  // nothing used here.
  useConnectorNews(charger.deviceId, snapshot, status.readAt);

  // In the pill, connecting outranks the snapshot: a charger still reported as 'idle' reads as
  // connecting once a start is under way. Otherwise the mode is mapped first, and a missing mode
  // is passed on for StatusPill to resolve. The refresh link in ModeBlock shares the pull's state
  // and handler, so either way of refreshing shows in both.
  return (
    <DeviceScroll pull={status.isOff ? undefined : status.pull}>
      <LoadState of={status} emptyText={t('common.noData')} failureText={t('common.loadFailed')} skeleton={skeleton}>
        {snapshot && (
          <>
            <LatestAlarm charger={charger} />
            <StatusPill status={control.isConnecting ? 'connecting' : snapshot.mode && getChargingPileCardMode(snapshot.mode)} />
            <Visual snapshot={snapshot} />
            <ModeBlock snapshot={snapshot} control={control} isRefreshing={status.pull.refreshing} onRefresh={status.pull.onRefresh} />
          </>
        )}
      </LoadState>
      {!status.isOff && <FeatureTiles charger={charger} />}
    </DeviceScroll>
  );
}

/**
 * A line with the newest alarm, drawn only if the alarm yields a message. It opens the alarm's
 * page when there is an id; without one the message still shows but has no press handler.
 */
function LatestAlarm({ charger }: { charger: ChargerId }) {
  const navigate = useNavigateOnce();
  const { data: alarm } = useLatestChargerAlarm(charger);
  const message = getLatestChargingPileAlarmMessage(alarm);
  if (!message) return null;
  const id = toText(alarm?.alarmId);
  return <ChargingPileAlertTicker message={message} onPress={id ? () => navigate(getAlarmRoute(id)) : undefined} />;
}

/**
 * Takes loose text, because 'connecting' is not a mode of the snapshot.
 * getChargingPileHeaderStatus turns it into a key that picks both the colour and the text, so a
 * new key needs an entry in each.
 */
function StatusPill({ status }: { status: string | undefined }) {
  const { t } = useTranslation();
  const shown = getChargingPileHeaderStatus(status);
  const color = CHARGING_PILE_STATUS_COLORS[shown];
  return (
    <View
      style={{
        alignSelf: 'center',
        minHeight: 32,
        flexDirection: 'row',
        alignItems: 'center',
        gap: 6,
        paddingHorizontal: 16,
        borderRadius: 16,
        borderWidth: 1,
        borderColor: color,
      }}
    >
      <Text kind="label" strong color={color}>
        {t(`device-v2.chargingPileStatus.header.${shown}`)}
      </Text>
      <Icon name="lightning-bolt" size={16} color={color} />
    </View>
  );
}

/**
 * Picks the picture for the mode. Charging, paused, completed and connected get the energy flow;
 * the rest, a missing mode included, get the still picture of the charger, dimmed only when
 * offline.
 */
function Visual({ snapshot: { mode, chargingMinute } }: { snapshot: ChargingPileStatusSnapshot }) {
  const { factoryType } = useTextParams<'factoryType'>();
  // Paused keeps the flow of a running charge, but the duration is shown only for charging and
  // completed. Connected shares the look of a completed charge, without a duration.
  const isFlowing = mode === 'charging' || mode === 'paused';
  return (
    <ChargingPileVisualBackground>
      {(mode === 'charging' || mode === 'completed') && <ChargingPileDuration chargingMinute={chargingMinute} />}
      {isFlowing || mode === 'completed' || mode === 'connected' ? (
        <ChargingPileEnergyFlow factoryType={factoryType} mode={isFlowing ? 'charging' : 'completed'} />
      ) : (
        <View style={{ height: 240, alignItems: 'center', justifyContent: 'center' }}>
          <DevicePicture name={resolveChargingPileImage(factoryType)} size={200} dimmed={mode === 'offline'} />
        </View>
      )}
    </ChargingPileVisualBackground>
  );
}
