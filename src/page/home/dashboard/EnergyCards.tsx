import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { isMissing, toNumber, toText } from '@/lib/text';
import { getBackupDuration } from '@/models/home/backup';
import { hasBattery, type FlowDirection } from '@/models/home/flow';
import type { ElectricityOverview, HomeRunStatus, HomeStatistics } from '@/services/api/home';
import { Figure, FigureCard } from './figures';
import { SolarRing } from './SolarRing';

type Props = {
  status: HomeRunStatus | null;
  /** The last record that told which devices the home has. */
  devices: HomeRunStatus | null;
  storageDirection: FlowDirection;
  statistics: HomeStatistics | null;
  overview: ElectricityOverview | null;
};

function BatteryCard({ status, storageDirection }: Pick<Props, 'status' | 'storageDirection'>) {
  const { t } = useTranslation();
  const power = status?.esPower;
  const isFlowing = !isMissing(power) && toNumber(power) !== 0;
  const isCharging = storageDirection === 'forward';
  const soc = isMissing(status?.esSoc) ? '' : Math.round(toNumber(status?.esSoc));
  return (
    <FigureCard label={t('devices.battery')} style={{ flex: 1 }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 8 }}>
        <Figure value={soc} unit="%" />
        <View style={{ alignItems: 'flex-end', flexShrink: 1 }}>
          <Text kind="label" figures numberOfLines={1}>
            {isMissing(power) ? '--' : `${Math.abs(toNumber(power))}${toText(status?.esPowerUnit)}`}
          </Text>
          {!isMissing(power) && (
            <View style={{ flexDirection: 'row', alignItems: 'center' }}>
              <Text kind="caption" tone="secondary" numberOfLines={1}>
                {t(isFlowing ? (isCharging ? 'storage.charging' : 'storage.discharging') : 'storage.standby')}
              </Text>
              {isFlowing && <Icon name={isCharging ? 'arrow-down' : 'arrow-up'} size={14} color={isCharging ? '#f59e0b' : '#16E1A0'} />}
            </View>
          )}
        </View>
      </View>
    </FigureCard>
  );
}

function BackupCard({ hours }: { hours: unknown }) {
  const { t } = useTranslation();
  const duration = getBackupDuration(hours);
  const text = duration
    ? duration.days > 0
      ? t('home.backupDurationDayHour', { day: duration.days, hour: duration.hours })
      : t('home.backupDurationHour', { hour: duration.hours })
    : hours;
  return (
    <FigureCard label={t('home.estimatedBackup')} style={{ flex: 1 }}>
      <Figure value={text} />
    </FigureCard>
  );
}

/** The day in figures: what the sun covered, what the battery holds, what was bought and sold. */
export function EnergyCards({ status, devices, storageDirection, statistics, overview }: Props) {
  const { t } = useTranslation();
  const isBatteryShown = hasBattery(devices, status?.esPower, status?.esSoc);
  const cells = [
    { label: 'home.electricityOverview.pvGeneration', value: overview?.pvGeneration, unit: overview?.pvGenerationUnit },
    ...(isBatteryShown
      ? [{ label: 'home.electricityOverview.batteryRemaining', value: overview?.batteryRemaining, unit: overview?.batteryRemainingUnit }]
      : []),
    { label: 'home.electricityOverview.gridPurchase', value: overview?.gridPurchase, unit: overview?.gridPurchaseUnit },
    { label: 'home.electricityOverview.gridSold', value: overview?.gridSold, unit: overview?.gridSoldUnit },
  ];
  return (
    <View style={{ gap: 8 }}>
      <FigureCard label={t('home.todaysSavings')} style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' }}>
        <Figure value={statistics?.todayRevenue} unit={statistics?.todayRevenueUnit} />
      </FigureCard>
      <View style={{ flexDirection: 'row', gap: 8 }}>
        <SolarRing statistics={statistics} isAlone={!isBatteryShown} />
        {isBatteryShown && (
          <View style={{ flex: 1, gap: 8 }}>
            <BatteryCard status={status} storageDirection={storageDirection} />
            <BackupCard hours={status?.esSelfSupplyHour} />
          </View>
        )}
      </View>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 8 }}>
        {cells.map(({ label, value, unit }) => (
          <FigureCard key={label} label={t(label)} style={{ flexBasis: '45%', flexGrow: 1 }}>
            <Figure value={value} unit={unit ?? 'kWh'} size={18} />
          </FigureCard>
        ))}
      </View>
    </View>
  );
}
