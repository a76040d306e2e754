import type { MeterBranch } from '@/models/energyDevices/meterBranches';

/** The branches of a meter, which its page keeps for all its tabs. */
export type MeterBranchProps = {
  meterBranchKey?: string;
  meterBranches?: readonly MeterBranch[];
  onMeterBranchChange?: (key: string) => void;
  onMeterBranchesChange?: (branches: MeterBranch[]) => void;
};
