/*
 * Splits the items of a meter into branches and builds the detail of the wanted one. The branch is
 * read from an item's extInfo; items without one are shared and shown with whichever branch is
 * chosen. The filtered items then go through buildDeviceOverview like those of another device.
 */
import { toDeviceDisplayText } from '@/lib/displayText';
import { parseRecord, type Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { getNodeItems, namesPower, type DeviceDetailQuery } from './actionTree';
import { buildDeviceOverview, type DeviceDetail } from './deviceDetail';

/** One circuit of a meter, and the points that measure its power. */
export type MeterBranch = { key: string; configIds: string[] };

export type MeterDeviceDetailOverview = { detail: DeviceDetail | null; branches: MeterBranch[] };

/**
 * `|| ''` makes the number 0 and false unmarked, like null; the text "0" would still be a branch.
 */
const getBranchKey = ({ extInfo }: Loose) => toText(parseRecord(extInfo).branch || '');

function compareBranchKey(one: string, other: string): number {
  // Numeric keys sort by value, so 2 comes before 10; if either is no number, the texts are
  // compared.
  const difference = Number(one) - Number(other);
  return Number.isFinite(difference) ? difference : one.localeCompare(other);
}

const getPowerIds = (items: Loose[]) => {
  // The configId is tested too, so a point with an unrelated label can still count as power.
  const power = items.filter(({ label, labelI18nKey, field, configId }) => namesPower(label, labelI18nKey, field, configId));
  return [...new Set(power.map(({ configId }) => toText(configId)).filter(Boolean))];
};

/** A meter that marks no branch has a single one. */
function buildMeterBranches(items: Loose[]): MeterBranch[] {
  const keys = [...new Set(items.map(getBranchKey).filter(Boolean))].sort(compareBranchKey);
  if (keys.length === 0) return [{ key: '1', configIds: getPowerIds(items) }];
  return keys.map((key) => ({ key, configIds: getPowerIds(items.filter((item) => getBranchKey(item) === key)) }));
}

/** The second branch is chosen by its name, so its power needs no number. */
const toSecondBranchLabel = (label: unknown) => toDeviceDisplayText(label).replace(/^(功率|power)\s*\d+$/i, '$1');

export const getMeterBranches = (root: Loose): MeterBranch[] => buildMeterBranches(getNodeItems(root));

export function buildMeterOverview(root: Loose, query: DeviceDetailQuery, wantedKey?: string): MeterDeviceDetailOverview {
  const items = getNodeItems(root);
  const branches = buildMeterBranches(items);
  // There is at least one branch, since an unmarked meter gets "1", so the first can stand in for
  // an unknown key.
  const { key } = branches.find((branch) => branch.key === wantedKey) ?? branches[0]!;
  // Without marks the key "1" is made up and matches no item, so nothing is filtered.
  const isBranched = items.some(getBranchKey);
  const shown = isBranched ? items.filter((item) => ['', key].includes(getBranchKey(item))) : items;
  return { detail: buildDeviceOverview({ ...root, actionItem: shown }, query, key === '2' ? toSecondBranchLabel : undefined), branches };
}
