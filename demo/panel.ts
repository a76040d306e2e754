/*
 * Answers the smart panel's requests: live power by port, contactor states, operating strategies,
 * bills and backup figures. Handlers resolve the site, then derive their answer from the energy
 * model, the site's island flag and a strategy history held for each site. switchStrategy changes
 * that state, and the other handlers pick the change up on their next call. Lists of past months
 * or years share one path that cuts the asked range into calendar buckets, pages them and computes
 * just the buckets on the page.
 */
import { formatDayKeyFromTs, toStartEnd } from '../src/lib/siteTime';
import { notFoundText, Refusal, type Call, type Routes, type Text } from './call';
import { deviceIds } from './deviceRecord';
import { getRunningSession } from './chargingSessions';
import { BACKUP_SHARE, getEnergy, type Totals } from './energy';
import { getBuckets } from './periods';
import { noise, round } from './random';
import type { Site } from './sampleSites';
import { getSite, type World } from './world';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
/**
 * A requested switch is recorded with a time this far ahead, and listSwitches hides it until that
 * time has come.
 */
const SWITCH_MS = 1500;

/** Codes of what hangs on a port. */
const wired = { unused: -10, grid: 0, nonBackupLoad: 1, backupLoad: 3, storage: 4, pv: 5, chargingPile: 7 };

type Strategy = { id: number; name: Text; description: Text };
type Switch = { time: number; from: Strategy; to: Strategy; isManual: boolean };

const strategies: Strategy[] = [
  { id: 1, name: ['Economic Mode', '经济模式'], description: ['Buys and sells when it pays most', '按电价优化购售电'] },
  { id: 2, name: ['Export Priority', '馈网优先'], description: ['Sells what the roof generates', '光伏电量优先上网'] },
  { id: 3, name: ['Maximum Backup', '最长备电'], description: ['Keeps the battery for a power cut', '电池优先用于停电备用'] },
  { id: 4, name: ['Off-grid Operation', '离网运行'], description: ['Runs without the grid', '脱离电网运行'] },
];

/**
 * Off-grid operation is recognised by comparing with this very object, so the index must follow
 * when the list is reordered.
 */
const offGrid = strategies[3]!;
const closed: Text = ['Closed', '闭合'];
const opened: Text = ['Open', '断开'];

/**
 * Shared by the contactor list and the switch records, so both report the same code and name.
 */
const gridContact = { code: 'KM1', name: ['Grid contactor', '电网接触器'] as const };
/**
 * KM1 and KM2 open together when the site is islanded; the other three keep a fixed state.
 */
const getContacts = (site: Site): { code: string; name: Text; isClosed: boolean }[] => [
  { ...gridContact, isClosed: !site.isIslanded },
  { code: 'KM2', name: ['Charger contactor', '充电桩接触器'], isClosed: !site.isIslanded },
  { code: 'KM3.1', name: ['Storage contactor', '储能接触器'], isClosed: true },
  { code: 'KM3.2', name: ['Spare contactor', '备用接触器'], isClosed: false },
  { code: 'KM4', name: ['PV contactor', '光伏接触器'], isClosed: true },
];

/**
 * Held in memory and keyed by the site object, so a history lasts no longer than its site.
 */
const histories = new WeakMap<Site, Switch[]>();

/** Oldest first. */
function getSwitches(site: Site): Switch[] {
  // Without a stored history, fourteen switches are made up 2.3 days apart, the oldest 32.2 days
  // ago. They alternate between the first and the third strategy. Index 13 is odd and leads back
  // to the first, so a site starts in Economic Mode.
  const known =
    histories.get(site) ??
    Array.from({ length: 14 }, (_, index) => ({
      time: Date.now() - (14 - index) * 2.3 * DAY,
      from: strategies[index % 2 === 0 ? 0 : 2]!,
      to: strategies[index % 2 === 0 ? 2 : 0]!,
      isManual: index % 3 === 0,
    }));
  // Storing the array keeps the made-up times from moving with each call. Callers get this same
  // array, and switchStrategy pushes into it.
  histories.set(site, known);
  return known;
}

/** The grid fails for some minutes every month. */
const getOutageHours = (site: Site, from: number, to: number) =>
  getBuckets(from, to, 3, site.zone).reduce((sum, bucket) => sum + (bucket.from < Date.now() ? 0.3 + noise(`${site.id} outage ${bucket.from}`) : 0), 0);

export function createPanel(world: World): Routes {
  const getPanelSite = (call: Call): Site => {
    const site = getSite(world, call);
    // A site that is not a full home is refused, and so is a deviceId that is neither the panel's
    // own nor empty.
    if (!site.isFullHome || ![deviceIds(site).smartPanel, ''].includes(call.text('deviceId'))) throw new Refusal('404', notFoundText);
    return site;
  };

  // Compares the real bill with the cost of buying the same consumption from the grid. With prices
  // of 0.30 and 0.10, 400 kWh used, 200 bought and 100 sold, that is 120 without the system, 60 -
  // 10 = 50 paid and 70 saved. The payment drops below 0 when sales outweigh purchases.
  const toBill = (site: Site, { load, charger, buy, sell, pv, discharge }: Totals, timestamp: number) => {
    const noSysPayment = (load + charger) * site.price.buy;
    const actualPayment = buy * site.price.buy - sell * site.price.sell;
    const totalSaving = noSysPayment - actualPayment;
    // Splits the saving between roof and battery: 400 kWh generated and 100 discharged give
    // storage a share of 0.25, so 17.5 of 70. The cap keeps the PV part from changing sign when
    // more is discharged than generated.
    const storageShare = pv > 0 ? Math.min(1, discharge / pv) : 0;
    return {
      actualPayment: round(actualPayment),
      noSysPayment: round(noSysPayment),
      totalSaving: round(totalSaving),
      savingList: [
        { type: wired.pv, saving: round(totalSaving * (1 - storageShare)), unit: site.price.currency },
        { type: wired.storage, saving: round(totalSaving * storageShare), unit: site.price.currency },
      ],
      timestamp,
    };
  };

  const toBackup = (site: Site, from: number, to: number) => {
    // A period that is still running is measured up to now, not to its end.
    const hours = (Math.min(to, Date.now()) - from) / HOUR;
    const backupHour = getOutageHours(site, from, to);
    // Average hourly load times the outage hours, cut to the backed-up share: 360 kWh in 720 hours
    // is 0.5 kWh an hour, so 1.2 outage hours give 0.6 kWh before the share. Counting at least one
    // hour avoids dividing by almost nothing just after a period begins.
    const energy = (getEnergy(site).getTotals(from, to).load / Math.max(1, hours)) * backupHour * BACKUP_SHARE;
    return {
      reliability: 100,
      backupPercent: round((backupHour / Math.max(1, hours)) * 100),
      backupHour: round(backupHour),
      backupELe: round(energy),
      savingList: [{ type: wired.storage, saving: round(energy), unit: 'kWh' }],
      timestamp: from,
    };
  };

  const getMonth = (site: Site) => {
    // The first seven characters of the day key are year and month. The site's zone decides which
    // month it is, which matters around midnight on the last day.
    const key = formatDayKeyFromTs(Date.now(), site.zone).slice(0, 7);
    return toStartEnd('month', key, key, site.zone);
  };

  /** Months or years of the asked range, newest first. */
  const pagePeriods = <T>(call: Call, read: (site: Site, from: number, to: number) => T) => {
    const site = getPanelSite(call);
    // Nothing is listed from before the site existed, so the oldest row may cover just part of a
    // month or year.
    const from = Math.max(site.createdAt, call.number('startTime'));
    // An aggregateType of 1 asks for years, anything else for months.
    const buckets = getBuckets(from, Math.min(Date.now(), call.number('endTime', Date.now())), call.number('aggregateType') === 1 ? 4 : 3, site.zone);
    // Paging comes before read, so totals are worked out for the rows of this page and not for the
    // whole range.
    const page = call.page(buckets.reverse());
    return { ...page, list: page.list.map((bucket) => read(site, bucket.from, bucket.to)) };
  };

  /** Newest first. The panel needs a moment for a switch. */
  const listSwitches = (site: Site) =>
    getSwitches(site)
      .filter(({ time }) => time <= Date.now())
      .reverse();
  // The made-up entries lie in the past, so the list is not empty. Right after a request the old
  // strategy is still reported, until SWITCH_MS has passed.
  const getStrategy = (site: Site) => listSwitches(site)[0]!.to;

  // The contactor entry shows the state after the switch: 0 when the target is off-grid operation,
  // otherwise 1. Times are floored because the made-up ones can carry a fraction.
  const toRecord = ({ time, from, to, isManual }: Switch, call: Call) => ({
    timestamp: Math.floor(time),
    from: call.say(from.name),
    to: call.say(to.name),
    switchType: isManual ? 1 : 2,
    switchTypeMeaning: call.say(isManual ? ['Manual', '手动切换'] : ['Automatic', '自动切换']),
    diRecordList: [
      {
        diCode: gridContact.code,
        diName: call.say(gridContact.name),
        diStatus: to === offGrid ? 0 : 1,
        diStatusName: call.say(to === offGrid ? opened : closed),
        timestamp: Math.floor(time),
      },
    ],
  });

  return {
    'POST /quon/v2/smartPanel/getIndicators': (call) => {
      const site = getPanelSite(call);
      const { pv, load, charger, battery, grid } = getEnergy(site).getCurrent();
      const indicator = (type: number, typeName: Text, power: number) => ({ type, typeName: call.say(typeName), power: round(power), powerUnit: 'kW' });
      return {
        communicationStatus: 1,
        currStrategyName: call.say(getStrategy(site).name),
        gridVoltage: site.isIslanded ? 0 : 231.2,
        gridVoltageUnit: 'V',
        gridPower: round(-grid),
        gridPowerUnit: 'kW',
        indicatorList: [
          indicator(wired.pv, ['PV', '光伏'], pv),
          indicator(wired.storage, ['Storage', '储能'], battery),
          indicator(wired.backupLoad, ['Home', '家庭负载'], load),
          indicator(wired.chargingPile, ['Charger', '充电桩'], charger),
        ],
      };
    },

    'POST /quon/v2/smartPanel/listDeviceEnergyFlow': (call) => {
      const site = getPanelSite(call);
      const { pv, load, charger, battery, grid } = getEnergy(site).getCurrent();
      // On an islanded site the whole load counts as backup load, which leaves P1 at 0.
      const backup = load * (site.isIslanded ? 1 : BACKUP_SHARE);
      /** What flows into the panel is above 0. */
      const port = (portId: string, portDeviceType: number, name: Text, power: number | null) => ({
        portId,
        portDeviceType,
        portDeviceTypeName: call.say(name),
        power: power === null ? null : round(power),
        powerUnit: 'kW',
      });
      // P1 and P3 add up to minus the load: with 2 kW and a share of 0.6, P3 is -1.2 and P1 is
      // -0.8. The unused port reports null, which tells it from a port at 0 kW.
      return [
        port('P1', wired.nonBackupLoad, ['Non-backup Load', '非备电负载'], backup - load),
        port('P2', wired.grid, ['Grid', '电网'], -grid),
        port('P3', wired.backupLoad, ['Backup Load', '备电负载'], -backup),
        port('P4', wired.chargingPile, ['Charger', '充电桩'], -charger),
        port('P5', wired.storage, ['Storage', '储能'], battery),
        port('P6', wired.unused, ['Unused', '未使用'], null),
        port('P7', wired.pv, ['PV', '光伏'], pv),
      ];
    },

    'POST /quon/v2/smartPanel/listContactorMonitoring': (call) => {
      // These states follow the island flag at once, while the strategy name changes after
      // SWITCH_MS.
      return getContacts(getPanelSite(call)).map(({ code, name, isClosed }) => ({
        diCode: code,
        diName: call.say(name),
        diStatus: isClosed ? 1 : 0,
        diStausName: call.say(isClosed ? closed : opened),
      }));
    },

    'POST /quon/v2/smartPanel/getLatestStrategyChanges': (call) => toRecord(listSwitches(getPanelSite(call))[0]!, call),

    'POST /quon/v2/smartPanel/listStrategies': (call) => {
      const current = getStrategy(getPanelSite(call));
      return strategies.map((strategy) => ({
        strategyId: strategy.id,
        strategyName: call.say(strategy.name),
        strategyDesc: call.say(strategy.description),
        enableStatus: strategy === current ? 1 : 0,
      }));
    },

    'POST /quon/v2/smartPanel/switchStrategy': (call) => {
      const site = getSite(world, call);
      const to = strategies.find(({ id }) => id === call.number('strategyId'));
      // An unknown id is refused before anything has changed.
      if (!to) throw new Refusal('404', notFoundText);
      const switches = getSwitches(site);
      // The last entry may still be waiting for its time. Starting from its target keeps the chain
      // unbroken when two switches follow each other quickly.
      switches.push({ time: Date.now() + SWITCH_MS, from: switches.at(-1)!.to, to, isManual: true });
      site.isIslanded = to === offGrid;
      const running = getRunningSession(site.chargingSessions);
      // Islanding opens the charger contactor, so a running session ends at that moment.
      if (site.isIslanded && running) running.end = Date.now();
      // Comes after the flag and the session end are written, so that energy worked out anew sees
      // the new state.
      getEnergy(site).forgetCurrentSlot();
      return true;
    },

    'POST /quon/v2/smartPanel/pageStrategySwitchRecords': (call) => {
      // Both ends are included, and without an endTime there is no upper limit.
      const found = listSwitches(getPanelSite(call)).filter(({ time }) => time >= call.number('startTime') && time <= call.number('endTime', Infinity));
      const page = call.page(found);
      return { ...page, list: page.list.map((one) => toRecord(one, call)) };
    },

    'POST /quon/v2/smartPanel/getCurrentMonthBill': (call) => {
      const site = getPanelSite(call);
      const { startTime, endTime } = getMonth(site);
      return toBill(site, getEnergy(site).getTotals(startTime, endTime), startTime);
    },
    'POST /quon/v2/smartPanel/pageBillsRecord': (call) => pagePeriods(call, (site, from, to) => toBill(site, getEnergy(site).getTotals(from, to), from)),

    'POST /quon/v2/smartPanel/getCurrentMonthBackupELe': (call) => {
      const site = getPanelSite(call);
      const { startTime, endTime } = getMonth(site);
      return toBackup(site, startTime, endTime);
    },
    'POST /quon/v2/smartPanel/pageBackupEleRecord': (call) => pagePeriods(call, toBackup),

    'POST /quon/v1/smartPanel/roru/monitor': (call) => {
      // Called for its refusals; the answer itself is fixed.
      getPanelSite(call);
      return { roruId: 'R-NODE', cpuRate: 18, cpuRateUnit: '%', memSize: 512, memSizeUnit: 'MB', memRate: 41, communicationNormal: 1, mode: 1, runStatus: 2 };
    },
    'POST /quon/v1/smartPanel/roru/listDIMonitor': (call) => {
      return getContacts(getPanelSite(call)).map(({ code, isClosed }) => ({ pointName: code, status: isClosed ? 1 : 0 }));
    },
  };
}
