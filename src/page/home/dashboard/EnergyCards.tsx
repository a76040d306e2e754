/*
 * Lays out the day's figures as cards: savings on top, then the solar ring with the battery's
 * charge and backup time beside it, then a grid of energy amounts. The data comes in as separate
 * readings, each with its own loading state, so one card can show its figure while another still
 * waits. Whether the home has a battery is decided once and shapes both the middle row and the
 * grid.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { FittingText } from '@/components/ui/FittingText';
import { Icon } from '@/components/ui/Icon';
import { readLeadingNumber, toText } from '@/lib/text';
import type { ElectricityOverview, HomeRunStatus, HomeStatistics } from '@/services/api/home';
import { hasBattery, type FlowDirection } from '../flow';
import { getBackupDuration } from './backup';
import { Figure, FigureCard, type Reading } from './figures';
import { SolarRing } from './SolarRing';

type Props = {
  live: Reading<HomeRunStatus>;
  /** The last record that told which devices the home has. */
  devices: HomeRunStatus | undefined;
  /**
   * Needed beside the live record because the battery card shows power without its sign and takes
   * the direction from here.
   */
  storageDirection: FlowDirection;
  statistics: Reading<HomeStatistics>;
  overview: Reading<ElectricityOverview>;
};

/**
 * Shows the charge on the left and the power with its direction on the right. The two are read
 * separately, so either can be missing without hiding the other.
 */
function BatteryCard({ live: { data: status, state }, storageDirection }: Pick<Props, 'live' | 'storageDirection'>) {
  const { t } = useTranslation();
  // Undefined means no reading, which is kept apart from 0: undefined shows '--', or nothing while
  // loading, whereas 0 shows as a figure with the standby text. A reading of -1.5 shows as 1.5.
  const power = readLeadingNumber(status?.esPower);
  const isFlowing = Boolean(power);
  // Any direction but 'forward' counts as discharging. This matters only while power flows, since
  // the standby text is chosen first.
  const isCharging = storageDirection === 'forward';
  // Rounded for display, so 87.6 shows as 88. The `soc &&` below lets undefined through to
  // `Figure` instead of making it NaN.
  const soc = readLeadingNumber(status?.esSoc);
  return (
    <FigureCard label={t('devices.battery')} style={{ flex: 1 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 }}>
        <View style={{ flexShrink: 0 }}>
          <Figure value={soc && Math.round(soc)} unit="%" isAwaited={state === 'loading'} />
        </View>
        <View style={{ flex: 1, alignItems: 'flex-end' }}>
          <FittingText figures fontSize={14} minimumFontSize={9} lineHeight={20}>
            {power === undefined ? (state === 'loading' ? '' : '--') : `${Math.abs(power)}${toText(status?.esPowerUnit)}`}
          </FittingText>
          {power !== undefined && (
            <View style={{ maxWidth: '100%', flexDirection: 'row', alignItems: 'center' }}>
              <FittingText tone="secondary" fontSize={12} minimumFontSize={8} lineHeight={16} flexShrink={1}>
                {t(isFlowing ? (isCharging ? 'storage.charging' : 'storage.discharging') : 'storage.standby')}
              </FittingText>
              {isFlowing && <Icon name={isCharging ? 'arrow-down' : 'arrow-up'} size={14} color={isCharging ? '#f59e0b' : '#16E1A0'} />}
            </View>
          )}
        </View>
      </View>
    </FigureCard>
  );
}

function BackupCard({ live }: Pick<Props, 'live'>) {
  const { t } = useTranslation();
  const hours = live.data?.esSelfSupplyHour;
  const duration = getBackupDuration(hours);
  // Leaves the days out when there are none: 1 day and 6 hours uses the longer text, 0 days and 6
  // hours the shorter. When no duration can be made of the value, it is shown as it came.
  const text = duration
    ? duration.days > 0
      ? t('home.backupDurationDayHour', { day: duration.days, hour: duration.hours })
      : t('home.backupDurationHour', { hour: duration.hours })
    : hours;
  return (
    <FigureCard label={t('home.estimatedBackup')} style={{ flex: 1 }}>
      <Figure value={text} isAwaited={live.state === 'loading'} />
    </FigureCard>
  );
}

/** The day in figures: what the sun covered, what the battery holds, what was bought and sold. */
export function EnergyCards({ live, devices, storageDirection, statistics, overview }: Props) {
  const { t } = useTranslation();
  // One answer steers three places, which have to agree: the battery column, the cell for the
  // remaining charge and the ring's `isAlone`. It rests on the last known devices as well as on
  // the live values.
  const isBatteryShown = hasBattery(devices, live.data?.esPower, live.data?.esSoc);
  const day = overview.data;
  // The cells exist before the day's data does, so their labels stand while the figures are
  // awaited. Two fit in a row; without the battery there are three, and the last grows over the
  // full width. A missing unit becomes kWh below, but an empty one stays empty.
  const cells = [
    { label: 'home.electricityOverview.pvGeneration', value: day?.pvGeneration, unit: day?.pvGenerationUnit },
    ...(isBatteryShown ? [{ label: 'home.electricityOverview.batteryRemaining', value: day?.batteryRemaining, unit: day?.batteryRemainingUnit }] : []),
    { label: 'home.electricityOverview.gridPurchase', value: day?.gridPurchase, unit: day?.gridPurchaseUnit },
    { label: 'home.electricityOverview.gridSold', value: day?.gridSold, unit: day?.gridSoldUnit },
  ];
  return (
    <View style={{ gap: 8 }}>
      <FigureCard label={t('home.todaysSavings')} style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' }}>
        <Figure value={statistics.data?.todayRevenue} unit={statistics.data?.todayRevenueUnit} isAwaited={statistics.state === 'loading'} />
      </FigureCard>
      <View style={{ flexDirection: 'row', gap: 8 }}>
        <SolarRing statistics={statistics} isAlone={!isBatteryShown} />
        {isBatteryShown && (
          <View style={{ flex: 1, gap: 8 }}>
            <BatteryCard live={live} storageDirection={storageDirection} />
            <BackupCard live={live} />
          </View>
        )}
      </View>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 8 }}>
        {cells.map(({ label, value, unit }) => (
          <FigureCard key={label} label={t(label)} style={{ flexBasis: '45%', flexGrow: 1 }}>
            <Figure value={value} unit={unit ?? 'kWh'} size={18} isAwaited={overview.state === 'loading'} />
          </FigureCard>
        ))}
      </View>
    </View>
  );
}
