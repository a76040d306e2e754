/*
 * Draws the power curve of one meter branch over one day, with a switch between branches and a day
 * picker. The chosen branch and the list of branches belong to the parent and come in as props.
 * When the list is empty, the device ledger is read, the branches are worked out from it and
 * handed up through onMeterBranchesChange. Pull, retry and failure follow the ledger until the
 * branches are known, and the curve from then on.
 */
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { ChartCard } from '@/components/chartControls/ChartCard';
import { DayPicker } from '@/components/chartControls/DayPicker';
import { DeviceScroll } from '@/components/devicePage/DeviceScroll';
import { MeterPowerChart } from '@/components/energyCharts/MeterPowerChart';
import { useChartFilters } from '@/hooks/useChartFilters';
import { getMeterBranches } from '@/models/energyDevices/meterBranches';
import { toMeterPowerSeries } from '@/models/statistics/powerCurves';
import { useDeviceLedger } from '@/queries/energyDevices';
import { useMeterPower } from '@/queries/statistics';
import { usePull } from '@/queries/useLiveQuery';
import { useSelectedSiteId } from '@/stores/site';
import { BranchSwitch } from '../BranchSwitch';
import type { MeterBranchProps } from '../meterBranchProps';
import { useDeviceQuery } from '../useDeviceQuery';

/**
 * An empty curve made once, shown as long as the query has no data.
 */
const noCurve = toMeterPowerSeries([], 'hour');
/**
 * A shared default: a literal [] in the parameters would be a new array on each render and make
 * configIds look changed.
 */
const noIds: string[] = [];

type Props = MeterBranchProps & {
  /** The points that measure the power of the chosen branch; without any the meter is asked for its branches. */
  meterConfigIds?: string[];
};

/** A day of one of the meter's branches. */
export default function MeterAnalysisTab({ meterConfigIds = noIds, meterBranchKey, meterBranches = [], onMeterBranchChange, onMeterBranchesChange }: Props) {
  const { t } = useTranslation();
  const query = useDeviceQuery();
  const siteId = useSelectedSiteId();
  const { deviceFilters, siteTimezone } = useChartFilters();
  const { date, startTime, endTime } = deviceFilters.meterPower;
  const { deviceId } = query;

  // A plain boolean, because the default for meterBranches is a new array on each render and could
  // not serve as an effect's dependency.
  const isUnknown = meterBranches.length === 0;
  const meter = useDeviceLedger(query, isUnknown);
  const root = meter.data;
  // Hands the branches up after rendering, as a parent's state may not be set while this component
  // renders. Once the parent passes a list that is not empty, isUnknown turns false and the effect
  // does nothing more.
  useEffect(() => {
    if (root && isUnknown) onMeterBranchesChange?.(getMeterBranches(root));
  }, [root, isUnknown, onMeterBranchesChange]);

  const meterDay = { siteId, deviceId, startTime, endTime, timeZone: siteTimezone };
  const curve = useMeterPower({ ...meterDay, configIds: meterConfigIds });
  // The query that matters now. Refreshing the curve would not help while the branches are still
  // missing.
  const asked = isUnknown ? meter : curve;
  const pull = usePull(asked.refresh);

  // The two queries tell a failure differently: the ledger by its error, the curve by hasFailed.
  const hasFailed = isUnknown ? Boolean(meter.error) : curve.hasFailed;
  return (
    <DeviceScroll pull={pull}>
      <BranchSwitch branches={meterBranches} chosenKey={meterBranchKey} onChange={(key) => onMeterBranchChange?.(key)} />
      <ChartCard
        title={t('device-v2.analysis.meterPower')}
        viewer={{ card: 'meterPower', meterPowerDate: date, meterId: deviceId, meterConfigIds: JSON.stringify(meterConfigIds) }}
        onRetry={hasFailed ? () => void asked.refresh() : undefined}
      >
        <DayPicker filter="meterPower" />
        <MeterPowerChart data={curve.data ?? noCurve} isLoading={curve.isLoading || (isUnknown && meter.state === 'loading')} />
      </ChartCard>
    </DeviceScroll>
  );
}
