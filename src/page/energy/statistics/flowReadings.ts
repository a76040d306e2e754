/*
 * Turns the site's live record into the nodes of a flow diagram and into one overall status.
 * Values arrive as numbers, text or nothing, so each reading first asks whether a field is there
 * and then converts it. A node carries its amount without a sign, while its status key and its
 * signed power tell the direction. The power is what the route geometry uses to order the points
 * and set the speed. Nothing is kept between calls.
 */
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { toFiniteNumber } from '@/lib/read';
import { toText } from '@/lib/text';
import { CHARGING_PILE_STATUS_COLORS, toChargingPileStatusSnapshot } from '@/models/charger/status';
import type { HomeRunStatus } from '@/services/api/home';

export type FlowSource = {
  /** The site's live record; none until the service has answered. */
  data?: HomeRunStatus | null;
  /** Decide only where the record lacks the device's field. */
  hasChargingPile?: boolean;
  hasDistributionBox?: boolean;
  hasGenerator?: boolean;
  /** Unknown: told by the charger's own state. */
  chargingPileOnline?: boolean | null;
};

export type FlowNodeId = 'pv' | 'home' | 'battery' | 'grid' | 'charger' | 'generator';

/** A translation key, or nothing known. */
type TextKey = string | null;

export type FlowNode = {
  id: FlowNodeId;
  label: string;
  value: string;
  detail?: { label: string; value: string };
  status: TextKey;
  color: string;
  /** What flows there; 0 for nothing. Its sign tells the direction. */
  power: number;
};

const GREY = '#8A949F';
const GREEN = '#2CE091';
const BLUE = '#3491FF';
const RED = '#FF5A52';

const own = (name: string) => `device-v2.energyOverview.${name}`;
/**
 * Goes through text first, so that '6.00' and 6 give the same power.
 */
const toPower = (value: unknown) => toFiniteNumber(toText(value));
/**
 * Guards the conversions below: Number('') and Number(null) are both 0, which would pass for a
 * real reading.
 */
const hasValue = (value: unknown) => toText(value) !== '';

function formatMetric(value: unknown, unit: unknown): string {
  const text = toText(value);
  const number = Number(text);
  // The sign is dropped because the status tells the direction: -2 becomes '2' and '6.00' becomes
  // '6'. Text that isn't a number is shown as it came.
  const shown = text === '' ? DEVICE_EMPTY_TEXT : Number.isFinite(number) ? String(Math.abs(number)) : text;
  return `${shown} ${toText(unit) || 'kW'}`;
}

/** Null in the record says that the site has no such device. */
const has = (field: unknown, otherwise?: boolean) => (field === undefined ? Boolean(otherwise) : field !== null);

export const isGridKnown = (data: FlowSource['data']) => hasValue(data?.gridTied);
/**
 * A record without the field is neither on nor off grid, so callers that must tell these apart ask
 * isGridKnown first.
 */
export const isOnGrid = (data: FlowSource['data']) => isGridKnown(data) && Number(data?.gridTied) === 1;
export const hasPanel = ({ data, hasDistributionBox }: FlowSource) => has(data?.distributionBoxOverviewDTO, hasDistributionBox);

function readCharger({ data, chargingPileOnline }: FlowSource): FlowNode {
  const charger = data?.chargePileOverviewDTO;
  // Without the check a null status would become 0, which is a valid code.
  const code = hasValue(charger?.status) ? Number(charger?.status) : NaN;
  const isValid = Number.isInteger(code) && code >= 0 && code <= 7;
  // What the caller knows wins, false included. With null or undefined the code decides, and then
  // 0, a missing code or one outside 0 to 7 counts as offline.
  const isOnline = chargingPileOnline ?? (isValid && code !== 0);
  const node = { id: 'charger', label: own('chargingPile') } as const;
  // The power is blanked too: a record that still says 7 from an earlier state shows '-- kW' and
  // moves no dot.
  if (!isOnline) return { ...node, value: formatMetric('', charger?.powerUnit), status: 'load.offline', color: GREY, power: 0 };
  const read = isValid ? toChargingPileStatusSnapshot({ status: code }).mode : undefined;
  // A charger known to be online can still have the old code 0, whose mode 'offline' would
  // contradict that, so it reads as idle.
  const mode = read === 'offline' ? 'idle' : read;
  return {
    ...node,
    value: formatMetric(charger?.power, charger?.powerUnit),
    status: mode ? `device-v2.chargingPileStatus.header.${mode}` : null,
    color: mode ? CHARGING_PILE_STATUS_COLORS[mode] : GREY,
    power: toPower(charger?.power),
  };
}

/** What each part of the site does right now. */
export function readFlowNodes(source: FlowSource): FlowNode[] {
  const { data } = source;
  const pv = toPower(data?.pvPower);
  const load = toPower(data?.loadPower);
  const storage = toPower(data?.esPower);
  const onGrid = isOnGrid(data);
  // Off grid, or with the grid unknown, any power left in the record is ignored, so it neither
  // moves a dot nor slows the others by being the largest.
  const grid = onGrid ? toPower(data?.gridPower) : 0;
  // Text that isn't a number hides the panels' second reading altogether, although formatMetric
  // could show it.
  const hasOther = hasValue(data?.otherSupplyPower) && Number.isFinite(Number(data?.otherSupplyPower));
  /** The text for the sign of a power; nothing for one that the record doesn't tell. */
  const tell = (field: unknown, above: string, below: string): TextKey => {
    const power = toPower(field);
    // Keeps a missing field apart from a real 0, which gets 'standby'.
    if (!hasValue(field)) return null;
    return power > 0 ? above : power < 0 ? below : own('standby');
  };

  // These four are there even without a record; then their values are blank and their status is
  // null.
  const nodes: FlowNode[] = [
    {
      id: 'pv',
      label: own('pv'),
      value: formatMetric(data?.pvPower, data?.pvPowerUnit),
      ...(hasOther && {
        detail: { label: 'device-v2.smartPanel.current.nodes.otherSupply', value: formatMetric(data?.otherSupplyPower, data?.otherSupplyPowerUnit) },
      }),
      status: tell(data?.pvPower, own('generating'), own('standby')),
      color: hasValue(data?.pvPower) ? GREEN : GREY,
      power: pv,
    },
    {
      id: 'home',
      label: own('homeLoad'),
      value: formatMetric(data?.loadPower, data?.loadPowerUnit),
      status: tell(data?.loadPower, own('inUse'), own('inUse')),
      color: load !== 0 ? BLUE : GREY,
      power: load,
    },
    {
      id: 'battery',
      label: own('battery'),
      value: formatMetric(data?.esPower, data?.esPowerUnit),
      detail: { label: own('soc'), value: hasValue(data?.esSoc) ? toText(data?.esSoc) + (toText(data?.esSocUnit) || '%') : DEVICE_EMPTY_TEXT },
      status: tell(data?.esPower, 'storage.discharging', 'storage.charging'),
      color: storage > 0 ? BLUE : storage < 0 ? GREEN : GREY,
      power: storage,
    },
    {
      id: 'grid',
      label: own('grid'),
      value: formatMetric(onGrid ? data?.gridPower : '', data?.gridPowerUnit),
      status: !isGridKnown(data) ? null : onGrid ? tell(data?.gridPower, own('exporting'), own('importing')) : own('offGrid'),
      color: !isGridKnown(data) ? GREY : onGrid ? BLUE : RED,
      power: grid,
    },
  ];
  // An explicit null hides the charger even when the device list has one; an undefined field
  // leaves the choice to that list.
  if (has(data?.chargePileOverviewDTO, source.hasChargingPile)) nodes.push(readCharger(source));
  if (has(data?.dieselGeneratorOverviewDTO, source.hasGenerator)) {
    // Here the record decides only whether the generator appears. Its power of 0 keeps its route
    // inactive.
    nodes.push({ id: 'generator', label: own('generator'), value: DEVICE_EMPTY_TEXT, status: null, color: GREY, power: 0 });
  }
  return nodes;
}

export type SystemStatus = { state: 'unknown' } | { state: 'normal' } | { state: 'alarm'; /** 0 when the number isn't known. */ count: number };

export function readSystemStatus(data: FlowSource['data'], queriedAlarmCount: unknown): SystemStatus {
  // A null count must not become 0, or a query without an answer would pass for one that found no
  // alarms.
  const count = hasValue(queriedAlarmCount) ? Number(queriedAlarmCount) : NaN;
  const isCounted = Number.isFinite(count) && count >= 0;
  const isReported = hasValue(data?.status);
  // Either source is enough for an alarm: 3 alarms outweigh a status of 1, and a status of -1
  // outweighs a count of 0.
  if ((isCounted && count > 0) || (isReported && Number(data?.status) === -1)) return { state: 'alarm', count: isCounted ? count : 0 };
  // One known source without an alarm makes it 'normal'; 'unknown' needs both to be silent.
  return { state: isCounted || isReported ? 'normal' : 'unknown' };
}
