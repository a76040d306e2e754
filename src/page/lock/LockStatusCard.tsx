/*
 * Draws the summary card of a lock from the answer of `useLockStatus`, which the page hands in
 * whole. The pill and the time follow that answer, while the three signs below them take their
 * values from `SMART_LOCK_DEMO`. `Sign` turns each of those into a coloured circle with a label
 * for screen readers.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { SmartHomeDevicePicture } from '@/components/devicePictures/DeviceVisualImage';
import { Card } from '@/components/ui/Card';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { formatYmdHmsFromTs } from '@/lib/siteTime';
import { SMART_LOCK_DEMO } from '@/models/lock/demoLock';
import { protectionColors } from '@/models/security/alarmColors';
import type { useLockStatus } from '@/queries/lock';
import { useSiteStore } from '@/stores/site';
import { LockPill } from './LockPill';

type Props = { state: ReturnType<typeof useLockStatus>; roomName: string; isOnline: boolean };

/** Whether the door is locked, and how the lock itself is. */
export function LockStatusCard({ state: { data, state, readAt }, roomName, isOnline }: Props) {
  const { t } = useTranslation('smartHome');
  const siteTimezone = useSiteStore((store) => store.siteTimezone);
  // These are constants, not part of `state`. Wi-Fi alone also depends on `isOnline`, so an
  // offline lock shows Wi-Fi as disconnected while Bluetooth keeps its value.
  const { batteryPercent, wifiConnected, bluetoothConnected } = SMART_LOCK_DEMO;
  // A limit belongs to the lower step: 31 is good, 30 is low, 11 is still low and 10 is critical.
  const battery = t(batteryPercent > 30 ? 'smartLock.batteryGood' : batteryPercent > 10 ? 'smartLock.batteryLow' : 'smartLock.batteryCritical');
  const link = (name: string, isConnected: boolean) => `${t(name)} ${t(isConnected ? 'smartLock.connected' : 'smartLock.disconnected')}`;
  // The spinner takes the place of the pill alone. After a failure the pill stays, with whatever
  // `data` holds, and the alert is added below it. A `readAt` that is undefined or 0 shows the
  // empty text instead of a time.
  return (
    <Card style={{ gap: 12 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
        <View style={{ flex: 1, alignItems: 'flex-start', gap: 10 }}>
          {state === 'loading' ? <CupertinoActivityIndicator /> : <LockPill status={data} />}
          <Text kind="caption" figures tone="secondary">
            {t('smartLock.updatedAt', { time: readAt ? formatYmdHmsFromTs(readAt, siteTimezone) : DEVICE_EMPTY_TEXT })}
          </Text>
          {roomName ? <Text kind="label">{roomName}</Text> : null}
          <View style={{ flexDirection: 'row', gap: 12 }}>
            <Sign icon="battery" label={t('smartLock.batteryValue', { value: batteryPercent, status: battery })} isOn note={`${batteryPercent}%`} />
            <Sign icon="wifi" label={link('smartLock.wifi', wifiConnected && isOnline)} isOn={wifiConnected && isOnline} />
            <Sign icon="bluetooth" label={link('smartLock.bluetooth', bluetoothConnected)} isOn={bluetoothConnected} />
          </View>
        </View>
        <SmartHomeDevicePicture name="smart-door-lock" size={124} />
      </View>
      {state === 'failed' && (
        <Text role="alert" kind="label" tone="danger">
          {t('smartLock.loadFailed')}
        </Text>
      )}
    </Card>
  );
}

/**
 * The outer view is one accessible image, so `label` has to say everything the colour and the note
 * show. Without a note nothing is drawn below the circle.
 */
const Sign = ({ icon, label, isOn, note }: { icon: IconName; label: string; isOn: boolean; note?: string }) => (
  <View accessible role="img" aria-label={label} style={{ alignItems: 'center', gap: 4 }}>
    <View
      style={{
        width: 36,
        height: 36,
        borderRadius: 18,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: isOn ? 'rgba(25,215,161,0.14)' : 'rgba(143,153,163,0.14)',
      }}
    >
      <Icon name={icon} size={18} color={isOn ? protectionColors.safe : protectionColors.unknown} />
    </View>
    {note && (
      <Text kind="caption" figures>
        {note}
      </Text>
    )}
  </View>
);
