/*
 * Shows a device's current figures with its running sections and settings entries. Two queries
 * feed the page: the ledger gives the overview and the figures, the sections query gives the panel
 * below. The ledger's root is turned into a detail, by branch for a meter, and the detail decides
 * whether cards or a notice appear. Type name and meter branches found on the way are handed to
 * the parent, which passes the chosen branch back in.
 */
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { DeviceLoading } from '@/components/devicePage/DeviceLoading';
import { DeviceNoData } from '@/components/devicePage/DeviceNoData';
import { DeviceScroll } from '@/components/devicePage/DeviceScroll';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { useNavigateOnce } from '@/hooks/navigation';
import { buildDeviceOverview, forgetFigures } from '@/models/energyDevices/deviceDetail';
import type { DeviceSettingEntry } from '@/models/energyDevices/deviceSections';
import { buildMeterOverview, getMeterBranches } from '@/models/energyDevices/meterBranches';
import { useDeviceLedger, useDeviceSections } from '@/queries/energyDevices';
import { usePull } from '@/queries/useLiveQuery';
import { BranchSwitch } from '../BranchSwitch';
import type { MeterBranchProps } from '../meterBranchProps';
import { useDeviceQuery } from '../useDeviceQuery';
import BatteryCard from './BatteryCard';
import MeterCard from './MeterCard';
import { Metrics } from './Metrics';
import { DeviceOverviewCard } from './DeviceOverviewCard';
import PowerCard from './PowerCard';
import { SectionsPanel } from './SectionsPanel';

/**
 * The headline card for each kind of device. Its keys are also the allowed values of deviceType,
 * so a new kind starts with an entry here.
 */
const headlines = { inverter: PowerCard, battery: BatteryCard, communicationRod: PowerCard, meter: MeterCard };

type Props = MeterBranchProps & {
  deviceType: keyof typeof headlines;
  onDeviceTypeNameChange?: (name: string) => void;
};

/**
 * Made once, so the panel gets the same empty object on each render without sections.
 */
const nothing = { runningSections: [], settingEntries: [] };

/** What a device does now, and the way to its settings. */
export default function DeviceDataTab({
  deviceType,
  meterBranchKey,
  meterBranches = [],
  onMeterBranchChange,
  onMeterBranchesChange,
  onDeviceTypeNameChange,
}: Props) {
  const { t } = useTranslation();
  const navigate = useNavigateOnce();
  const query = useDeviceQuery();
  const ledger = useDeviceLedger(query);
  const sections = useDeviceSections(query);
  const refresh = () => Promise.all([ledger.refresh(), sections.refresh()]);
  const pull = usePull(refresh);

  // After a pause the page stays in place while it is read anew.
  const root = ledger.state === 'loading' ? ledger.known : ledger.data;
  const isMeter = deviceType === 'meter';
  // A meter's detail depends on the chosen branch, so a new key gives another detail from the same
  // root without waiting for a read.
  const known = root ? (isMeter ? buildMeterOverview(root, query, meterBranchKey).detail : buildDeviceOverview(root, query)) : null;
  // While the ledger loads without current data, the detail is built from what was known before.
  // Its figures are dropped then, so old values do not pass for present ones, while the device
  // itself stays on view.
  const detail = known && (ledger.data ? known : forgetFigures(known));

  const typeName = detail?.overview.deviceTypeName;
  // Reported after rendering and only when there is a name, so a missing one does not wipe out
  // what the parent already has.
  useEffect(() => {
    if (typeName) onDeviceTypeNameChange?.(typeName);
  }, [typeName, onDeviceTypeNameChange]);

  // Runs again with each new root, so the parent's list follows what was read last.
  useEffect(() => {
    if (isMeter && root) onMeterBranchesChange?.(getMeterBranches(root));
  }, [isMeter, root, onMeterBranchesChange]);

  function openSettings({ key, targetActionType, title }: DeviceSettingEntry) {
    const { deviceId, homeId, parentId, deviceTypeId, factoryType } = query;
    // The settings page gets all it needs as route parameters. An entry without a target action
    // type uses its own key for it.
    const params = { settingKey: key, targetActionType: targetActionType || key, title, deviceId, homeId, parentId, deviceTypeId, factoryType };
    navigate({ pathname: '/page/devices-v2/pages/settings', params });
  }

  // The full loading view is for a first read only. With a known device the page stays, and after
  // a failed first read the notice below takes over.
  if (!detail && ledger.state === 'loading') return <DeviceLoading />;
  return (
    <DeviceScroll pull={pull}>
      {detail ? (
        <>
          <DeviceOverviewCard overview={detail.overview} deviceTypeId={query.deviceTypeId} />
          <BranchSwitch
            branches={meterBranches}
            chosenKey={meterBranchKey}
            onChange={(key) => {
              onMeterBranchChange?.(key);
              // The switch shows from the known root at once; this reads fresh figures for it, and
              // nothing waits for the result.
              void ledger.refresh();
            }}
          />
          <Metrics detail={detail} Headline={headlines[deviceType]} />
        </>
      ) : (
        <DeviceNoData text={t('device-v2.data.noData')} of={ledger} />
      )}
      {/* It shows nothing without a device, but remembers what was chosen and unfolded. */}
      <SectionsPanel
        sections={(detail && sections.data) ?? nothing}
        isLoading={detail !== null && sections.state === 'loading'}
        onOpenSettings={openSettings}
      />
      {detail && sections.error && <LoadFailedNotice of={sections} />}
    </DeviceScroll>
  );
}
