/*
 * Holds the meter's branch list and chosen key above both tabs, so a choice made in one also holds
 * in the other.
 */
import { useCallback, useState } from 'react';
import type { MeterBranch } from '@/models/energyDevices/meterBranches';
import MeterAnalysisTab from './analysis/MeterAnalysisTab';
import DeviceDataTab from './data/DeviceDataTab';
import { EnergyDevicePage } from './EnergyDevicePage';

/** Its tabs share the branch that is chosen. */
export function MeterScreen() {
  const [meterBranches, setBranches] = useState<MeterBranch[]>([]);
  const [meterBranchKey, setBranchKey] = useState<string>();
  const onMeterBranchesChange = useCallback((branches: MeterBranch[]) => {
    setBranches(branches);
    // A refreshed list keeps the choice if its key is still there; otherwise the first branch is
    // taken, or none if the list is empty.
    setBranchKey((chosen) => (branches.some(({ key }) => key === chosen) ? chosen : branches[0]?.key));
  }, []);
  const branches = { meterBranches, meterBranchKey, onMeterBranchesChange, onMeterBranchChange: setBranchKey };
  // Just the analysis tab needs the chosen branch's config ids.
  const chosen = meterBranches.find(({ key }) => key === meterBranchKey) ?? meterBranches[0];
  return (
    <EnergyDevicePage
      renderData={(onName) => <DeviceDataTab {...branches} deviceType="meter" onDeviceTypeNameChange={onName} />}
      renderAnalysis={() => <MeterAnalysisTab {...branches} meterConfigIds={chosen?.configIds} />}
    />
  );
}
