/*
 * Turns raw storage readings into one card: a backup state with its colour and icon, a charge in
 * percent, and a running time. The state picks the look and the wording, while charge and time are
 * read independently, so a missing reading leaves a placeholder in its own spot and the rest still
 * shows. The card keeps no state and loads nothing; it follows from the overview it is handed.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import type { Loose } from '@/lib/read';
import { protectionColors } from '@/models/security/alarmColors';
import { getBackupState, readCharge, readDuration, type BackupState } from './topics';

/**
 * Colours need six hex digits, because the card appends two more for opacity: `#FFBF24` with `66`
 * becomes `#FFBF2466`, a border at 40%.
 */
const looks: Record<BackupState, { color: string; icon: IconName }> = {
  ready: { color: protectionColors.safe, icon: 'transmission-tower' },
  backupInUse: { color: '#FFBF24', icon: 'power-plug-off-outline' },
  batterySupply: { color: '#4D8DFF', icon: 'home-lightning-bolt' },
  lowBattery: { color: '#F05269', icon: 'battery-low' },
  unknown: { color: protectionColors.unknown, icon: 'battery-unknown' },
};

/** How full the battery is, and how long it would keep the home going. */
export function BackupPowerCard({ overview }: { overview: Loose }) {
  const { t } = useTranslation();
  const own = (key: string, values = {}) => t(`security.pages.electrical.${key}`, values);
  const state = getBackupState(overview.storageStatus);
  const { color, icon } = looks[state];
  // A charge of 0 is a real reading and shows as 0%. Only undefined gives the placeholder, with
  // the bar at zero width.
  const charge = readCharge(overview.storageSoc);
  const lasts = readDuration(overview.storageSelfSupplyHour);
  // A unit that is zero is left out: 0 days 5 hours names hours alone, 2 days 0 hours names days
  // alone, 1 day 3 hours names both. Days are tested first, so 0 and 0 reads as zero hours.
  const duration = !lasts
    ? DEVICE_EMPTY_TEXT
    : lasts.days === 0
      ? own('durationHours', { hours: lasts.hours })
      : lasts.hours === 0
        ? own('durationDays', { days: lasts.days })
        : own('durationDaysHours', { days: lasts.days, hours: lasts.hours });
  return (
    <View style={{ gap: 12, padding: 16, borderRadius: 16, borderWidth: 1, borderColor: `${color}66`, backgroundColor: `${color}14` }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12 }}>
        <View style={{ width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center', backgroundColor: `${color}2E` }}>
          <Icon name={icon} size={24} color={color} />
        </View>
        <Text strong flex={1}>
          {own(`backupStates.${state}.title`)}
        </Text>
        <View style={{ alignItems: 'flex-end' }}>
          <Text strong figures fontSize={24} lineHeight={30}>
            {charge === undefined ? DEVICE_EMPTY_TEXT : `${charge}%`}
          </Text>
          <Text kind="caption" tone="secondary">
            {own('remainingCharge')}
          </Text>
        </View>
      </View>
      {state !== 'unknown' && (
        <Text kind="caption" tone="secondary">
          {own(`backupStates.${state}.description`)}
        </Text>
      )}
      <View style={{ height: 8, borderRadius: 4, overflow: 'hidden', backgroundColor: `${color}20` }}>
        <View style={{ width: `${charge ?? 0}%`, height: 8, borderRadius: 4, backgroundColor: color }} />
      </View>
      <View style={{ flexDirection: 'row', gap: 6 }}>
        <View style={{ height: 22, justifyContent: 'center' }}>
          <Icon name="clock-outline" size={16} color={color} />
        </View>
        <Text kind="label" lineHeight={22} tone="secondary" flex={1}>
          {own(state === 'ready' ? 'durationIfOutage' : 'durationRemaining')}{' '}
          <Text strong figures color={color}>
            {duration}
          </Text>
        </Text>
      </View>
    </View>
  );
}
