/*
 * Builds the records of a smart panel from loose service answers: its overview, its switch options
 * and the log of its changes. Overviews start in `composeSmartPanelOverview`; the first kind gets
 * its time texts in a second step, while the V2 composer wraps the same base and puts its own
 * strategy codes over it. Both logs go through `groupOperations`, which sorts changes newest first
 * and hands each the operations that led up to it. Throughout, a default value comes with an
 * "available" flag, and readers need the flag to tell a real 0 or offline from a missing one.
 */
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { firstText, readNumber, readRecords, toFiniteNumber, type Loose } from '@/lib/read';
import { formatYmdHmsFromTs, type Zone } from '@/lib/siteTime';
import { toText } from '@/lib/text';
import { hasNumericValue, hasStrategyValue, resolveSmartPanelRunMode, resolveSmartPanelStrategy, toKey, toLabel } from '@/models/panel/strategyWords';
import { transformBreaker, transformRelay } from './modules';
import { hasV2StrategyValue, resolveSmartPanelV2Strategy, toStrategyChange, toV2StrategyChange } from './strategyWords';

/**
 * These names are also the prefixes of the service's fields: `pv` leads to `pvPower`,
 * `pvPowerUnit` and `pvEnable`. Renaming one here would silently lose its readings. Their order is
 * the order of the nodes in the record.
 */
const ENERGY_NODES = ['pv', 'grid', 'storage', 'diesel', 'nonBackupLoad', 'chargingPile', 'backupLoad'] as const;
export type EnergyNodeKey = (typeof ENERGY_NODES)[number];
export type SmartPanelEnergyNode = { key: EnergyNodeKey; power: number; unit: string; enabled: boolean; available: boolean };

/**
 * Only times above zero are formatted, so a missing one shows the placeholder and not a day at the
 * start of the epoch.
 */
const formatTime = (value: unknown, zone: Zone) => (toFiniteNumber(value) > 0 ? formatYmdHmsFromTs(Number(value), zone) : DEVICE_EMPTY_TEXT);

/** What a panel can be switched to. */
export const transformSmartPanelRunStatusOptions = (rows: unknown) =>
  readRecords(rows).flatMap(({ code, meaning }) => {
    // A row without a numeric code gives an empty list, which `flatMap` drops.
    const number = readNumber(code);
    return number === undefined ? [] : [{ code: number, strategy: resolveSmartPanelStrategy(number, meaning), label: toLabel(meaning) }];
  });

/**
 * Gives a list of none or one, so it can stand as the record's `modeLogs` as it is. A time of zero
 * means there was no switch.
 */
function readLatestSwitch({ switchTime, previousStatusCode, previousStatus, currentStatusCode, currentStatus }: Loose) {
  const changedAt = toFiniteNumber(switchTime);
  if (changedAt === 0) return [];
  const change = toStrategyChange([previousStatusCode, previousStatus], [currentStatusCode, currentStatus]);
  return [{ id: `latest-switch-${changedAt}`, type: 'strategy' as const, changedAt, ...change }];
}

type OverviewInput = {
  request: { deviceId?: unknown; deviceName?: unknown; serialNumber?: unknown };
  monitor?: Loose | null;
  power?: Loose | null;
  latestSwitch?: Loose | null;
  breakers?: unknown;
  relays?: unknown;
};

/** All that the service tells of a panel, in one record. */
export function composeSmartPanelOverview({ request, latestSwitch, breakers, relays, ...input }: OverviewInput) {
  // With an empty object in place of a missing answer, the fields below can be read without a
  // check and come out as not available.
  const monitor = input.monitor ?? {};
  const power = input.power ?? {};
  const deviceId = toText(request.deviceId);
  // Anything but a communication value of 1 reads as offline, a missing one included, so `status`
  // is to be read with `statusAvailable`. The enable flags ask for a real `true`; a text or a 1
  // leaves a node off.
  return {
    deviceId,
    roruId: toLabel(monitor.roruId),
    deviceName: toText(request.deviceName) || 'Smart Panel',
    serialNumber: toText(request.serialNumber) || deviceId,
    status: Number(monitor.communicationNormal) === 1 ? ('online' as const) : ('offline' as const),
    statusAvailable: hasNumericValue(monitor.communicationNormal),
    runMode: resolveSmartPanelRunMode(monitor.mode),
    runModeLabel: toLabel(monitor.modeMeaning),
    runModeAvailable: hasNumericValue(monitor.mode),
    strategy: resolveSmartPanelStrategy(monitor.runStatus, monitor.runStatusMeaning),
    strategyLabel: toLabel(monitor.runStatusMeaning),
    strategyAvailable: hasStrategyValue(monitor.runStatus, monitor.runStatusMeaning),
    updatedAt: toFiniteNumber(monitor.latestUpdateTime),
    modeLogs: readLatestSwitch(latestSwitch ?? {}),
    totalPower: toFiniteNumber(power.totalPower),
    totalPowerUnit: toText(power.totalPowerUnit) || 'kW',
    totalPowerEnabled: power.totalPowerEnable === true,
    totalPowerAvailable: hasNumericValue(power.totalPower),
    energyNodes: ENERGY_NODES.map((key): SmartPanelEnergyNode => ({
      key,
      power: toFiniteNumber(power[`${key}Power`]),
      unit: toText(power[`${key}PowerUnit`]) || 'kW',
      enabled: power[`${key}Enable`] === true,
      available: hasNumericValue(power[`${key}Power`]),
    })),
    breakers: readRecords(breakers).map(transformBreaker),
    relays: readRecords(relays).map(transformRelay),
  };
}
export type SmartPanelOverviewRecord = ReturnType<typeof composeSmartPanelOverview>;

/** Adds the times as texts, and the last change of strategy unless it is older than a month. */
export function transformSmartPanelOverview(record: SmartPanelOverviewRecord, zone: Zone) {
  // `setMonth` rolls over where the month before is shorter: from the 31st of March it lands in
  // early March, so the span can be less than a full calendar month.
  const monthAgo = new Date();
  monthAgo.setMonth(monthAgo.getMonth() - 1);
  // `filter` returns a new array, so sorting it leaves the record's own logs in their order.
  const [latest] = record.modeLogs
    .filter(({ type, changedAt }) => type === 'strategy' && changedAt >= monthAgo.getTime())
    .sort((a, b) => b.changedAt - a.changedAt);
  // Id and type are taken out so that they do not end up in the shown change. Without a recent one
  // the whole key is left out below, not set to undefined.
  const { id: _id, type: _type, changedAt, ...change } = latest ?? {};
  return {
    ...record,
    updatedAtText: formatTime(record.updatedAt, zone),
    ...(latest && { latestStrategyChange: { ...change, changedAtText: formatTime(changedAt, zone) } }),
  };
}

export function composeSmartPanelV2Overview({ monitor, latestSwitch, ...input }: Omit<OverviewInput, 'breakers' | 'relays'>, zone: Zone) {
  const { onlineStatus, latestUpdateTime, strategy, strategyMeaning } = monitor ?? {};
  const { switchTime, previousStrategyCode, previousStrategy, currentStrategyCode, currentStrategy } = latestSwitch ?? {};
  // Worked out even when there was no switch; the test on `switchTime` below decides whether it is
  // used.
  const change = toV2StrategyChange([previousStrategyCode, previousStrategy], [currentStrategyCode, currentStrategy]);
  // The base gets only the online state and the time from the monitor, so it finds no strategy,
  // run mode or logs. The strategy fields must follow the spread, or the base's empty ones would
  // win. Unlike the other overview, the last change is kept whatever its age.
  return {
    ...composeSmartPanelOverview({ ...input, monitor: { communicationNormal: onlineStatus, latestUpdateTime } }),
    statusAvailable: onlineStatus === 0 || onlineStatus === 1,
    strategy: resolveSmartPanelV2Strategy(strategy),
    strategyLabel: toLabel(strategyMeaning),
    strategyAvailable: hasV2StrategyValue(strategy, strategyMeaning),
    updatedAtText: formatTime(latestUpdateTime, zone),
    ...(toFiniteNumber(switchTime) > 0 && { latestStrategyChange: { ...change, changedAtText: formatTime(switchTime, zone) } }),
  };
}

/**
 * A row with its time already read as a number, so sorting and comparing need not parse it again.
 */
type Timed = { row: Loose; at: number };

/** The rows of a range, newest first. */
const sortRows = (rows: unknown, field: string, start: number, end: number): Timed[] =>
  readRecords(rows)
    .flatMap((row) => {
      // Rows without a numeric time are dropped, and both ends of the range count as inside.
      const at = readNumber(row[field]);
      return at !== undefined && at >= start && at <= end ? [{ row, at }] : [];
    })
    .sort((a, b) => b.at - a.at);

/** Each change with what was switched since the one before it; the oldest with what was switched after `since`. */
function groupOperations(records: unknown, operations: unknown, start: number, end: number, since: number) {
  // Each change takes the operations later than the change before it and up to its own moment.
  // With changes at 20 and 40, an operation at 20 goes to the first and one at 21 to the second.
  // Operations after the newest change go to none. If two changes share a time, the one listed
  // first gets no operations and the other gets them.
  const switched = sortRows(operations, 'operationTime', start, end);
  return sortRows(records, 'recordTime', start, end).map(({ row, at }, index, all) => {
    // The list runs newest first, so the change before this one is the next in it. The oldest has
    // none and falls back to `since`, which is itself left out by the `>` below.
    const last = all[index + 1]?.at ?? since;
    return { row, changedAt: at, index, switched: switched.filter((one) => one.at > last && one.at <= at) };
  });
}

/**
 * `place` keeps ids apart when the same module is switched twice at one moment. The kind is told
 * from the code alone: one that starts with KM or KA, in either case, is a relay, and everything
 * else a breaker.
 */
export function transformOperation(row: Loose, place: number) {
  const code = firstText(row.breakerName, row.breakerId) || DEVICE_EMPTY_TEXT;
  const changedAt = toFiniteNumber(row.operationTime);
  return {
    id: `${code}-${changedAt}-${place}`,
    code,
    targetKey: toKey(code),
    targetType: /^k[ma]/i.test(code) ? ('relay' as const) : ('breaker' as const),
    displayName: toLabel(row.breakerMeaning),
    state: Number(row.status) === 1 ? ('closed' as const) : ('open' as const),
    statusAvailable: hasNumericValue(row.status),
    changedAt,
  };
}

/** When the run mode or the strategy changed, and what was switched for it; newest first. */
export const composeSmartPanelModeLogs = (records: unknown, operations: unknown, start: number, end: number) =>
  groupOperations(records, operations, start, end, start).map(({ row, changedAt, index, switched }) => ({
    id: `mode-${changedAt}-${index}`,
    typeLabel: toLabel(row.modeName),
    changedAt,
    ...(/控制|control/i.test(toText(row.modeName))
      ? {
          type: 'runMode' as const,
          current: resolveSmartPanelRunMode(row.mode),
          currentLabel: toLabel(row.modeMeaning),
          currentAvailable: hasNumericValue(row.mode),
        }
      : {
          type: 'strategy' as const,
          current: resolveSmartPanelStrategy(row.runStatus, row.runStatusMeaning),
          currentLabel: toLabel(row.runStatusMeaning),
          currentAvailable: hasStrategyValue(row.runStatus, row.runStatusMeaning),
        }),
    operations: switched.map((one, place) => transformOperation(one.row, place)),
  }));

/**
 * Reads `status` strictly, so only the numbers 0 and 1 count as known, where the older form also
 * takes text. The code is shown in upper case and matched in lower case; an empty one shows the
 * placeholder but keeps an empty key.
 */
function transformV2Operation({ row: { diCode, diName, status }, at }: Timed, place: number) {
  const code = toText(diCode);
  return {
    id: `${code}-${at}-${place}`,
    code: code.toUpperCase() || DEVICE_EMPTY_TEXT,
    targetKey: code.toLowerCase(),
    targetType: 'breaker' as const,
    displayName: toLabel(diName),
    state: status === 1 ? ('closed' as const) : ('open' as const),
    statusAvailable: status === 0 || status === 1,
    changedAt: at,
  };
}

/**
 * With `-Infinity` the oldest change also takes an operation at the exact start of the range,
 * which the other log leaves out because it passes `start` itself. Nothing earlier slips in, as
 * the operations have already been cut to the range.
 */
export const composeSmartPanelV2History = (records: unknown, operations: unknown, start: number, end: number) =>
  groupOperations(records, operations, start, end, -Infinity).map(({ row, changedAt, index, switched }) => ({
    id: `strategy-${changedAt}-${index}`,
    type: 'strategy' as const,
    typeLabel: toLabel(row.switchTypeMeaning),
    switchType: readNumber(row.switchType),
    reason: toLabel(row.switchReason),
    changedAt,
    ...toV2StrategyChange([row.previousStrategyCode, row.previousStrategy], [row.currentStrategyCode, row.currentStrategy]),
    operations: switched.map(transformV2Operation),
  }));
