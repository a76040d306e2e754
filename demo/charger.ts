/*
 * Answers the charger's calls: status, start and stop, current, records, schedules and daily
 * energy. Handlers settle the site first and then work on its chargingSessions, from which status,
 * records and counts are derived; energy comes from getEnergy. The sessions are ordered by start
 * and reach into the future, so the code keeps comparing them with the present time. Each change
 * to them here is followed by forgetCurrentSlot. Current and schedules are kept by site object,
 * and an added charger has such an object of its own, so the same functions serve both kinds.
 */
import { formatYmdHmsFromTs } from '../src/lib/siteTime';
import { Refusal, type Call, type Fields, type Routes, type Text } from './call';
import { getRunningSession, VOLTAGE, type ChargingSession } from './chargingSessions';
import { deviceIds } from './deviceRecord';
import { getEnergy } from './energy';
import { getBuckets } from './periods';
import { round } from './random';
import type { Site } from './sampleSites';
import { getSite, type World } from './world';

const MINUTE = 60_000;
const limits = { minCurrent: 6, maxCurrent: 32 };
/** After so long a finished charge is yesterday's news and the car is simply plugged in. */
const COMPLETED_FOR = 3 * 60 * MINUTE;
/** Charger and car agree for a moment before the charger reports that it charges. */
const CONNECTING_FOR = 4000;

type Schedule = Fields & { scheduleId: string; status: number };
type ChargerState = { current: number; schedules: Schedule[] };
/**
 * Keyed by the object and not by the site's id, because an added charger's object inherits the id
 * of its home.
 */
const states = new WeakMap<Site, ChargerState>();

/**
 * Starts after the two sample schedules of getState and counts for all sites together, so the
 * first added schedule gets id 3.
 */
let lastScheduleId = 2;
function getState(site: Site): ChargerState {
  const state = states.get(site) ?? {
    current: 32,
    schedules: [
      { scheduleId: '1', ruleType: 2, startTime: '22:30:00', repeatDays: '1,3,5', isFullStop: 1, duration: null, currentLimit: 32, status: 1 },
      { scheduleId: '2', ruleType: 2, startTime: '11:00:00', repeatDays: '6,7', isFullStop: 0, duration: 2 * 3600, currentLimit: 16, status: 0 },
    ],
  };
  states.set(site, state);
  return state;
}

const sitesWithout = new WeakSet<Site>();
/**
 * Removing the home's charger leaves isFullHome alone and only enters the site in sitesWithout.
 */
export const hasCharger = (site: Site) => site.isFullHome && !sitesWithout.has(site);

/** Chargers that people added: each sees the site with charges of its own, which the home's figures don't know. */
const added = new Map<string, Site>();
export const seenByDevice = (site: Site, deviceId: string) => added.get(deviceId) ?? site;

export function addCharger(site: Site, deviceId: string) {
  // Reads such as zone or id fall through to the home, while chargingSessions is its own and hides
  // the home's. It is writable so that the list can be replaced later.
  const own = Object.create(site, { chargingSessions: { value: [], writable: true } }) as Site;
  // Set here so that getState doesn't fill in the sample schedules.
  states.set(own, { current: 32, schedules: [] });
  added.set(deviceId, own);
}

/** Its charges stay in the site's history; the car gets no more. */
export function removeCharger(site: Site, deviceId: string) {
  if (added.delete(deviceId)) return;
  const now = Date.now();
  sitesWithout.add(site);
  // Planned charges go and a running one ends now: one from 22:30 to 00:10, removed at 23:00, ends
  // at 23:00. Finished ones keep their end.
  site.chargingSessions = site.chargingSessions.filter(({ start }) => start <= now).map((session) => ({ ...session, end: Math.min(session.end, now) }));
  getEnergy(site).forgetCurrentSlot();
}

/**
 * Needs the order by start. The result may be running or long over, but never one still to come.
 */
const getLatestSession = ({ chargingSessions }: Site) => chargingSessions.findLast(({ start }) => start <= Date.now());

/** Status 2 plugged in, 3 charging, 4 completed. */
export function getChargerStatus(site: Site): { status: 2 | 3 | 4; minutes: number } {
  const now = Date.now();
  const latest = getLatestSession(site);
  if (!latest) return { status: 2, minutes: 0 };
  const minutes = Math.floor((Math.min(now, latest.end) - latest.start) / MINUTE);
  // Three seconds after the start the car still counts as plugged in; after ten minutes the result
  // is status 3 with 10 minutes. A charge that ended two hours ago gives 4, one that ended four
  // hours ago gives 2 again.
  if (latest.end > now) return now - latest.start < CONNECTING_FOR ? { status: 2, minutes: 0 } : { status: 3, minutes };
  return latest.end > now - COMPLETED_FOR ? { status: 4, minutes } : { status: 2, minutes: 0 };
}

const interrupted: Text = ['The connector lost contact', '充电枪连接中断'];

export function createCharger(world: World): Routes {
  /** Charger calls name the device; some name the site as well. */
  const getChargerSite = (call: Call): Site => {
    const site = getSite(world, call);
    const own = added.get(call.text('deviceId'));
    // Decided before hasCharger is asked, because an added charger also works at a home without
    // one of its own.
    if (own) return own;
    if (!hasCharger(site) || call.text('deviceId') !== deviceIds(site).charger) throw new Refusal('404', ['There is no such charger', '充电桩不存在']);
    return site;
  };

  const findSchedule = (call: Call) => {
    // Tries every full home and then every added charger. The sample ids 1 and 2 exist in each
    // home, so a matching id isn't enough: getSite has to accept the site too, after its id was
    // put into the call.
    for (const site of [...world.sites.filter(({ isFullHome }) => isFullHome), ...added.values()]) {
      const schedule = getState(site).schedules.find(({ scheduleId }) => scheduleId === call.text('scheduleId'));
      call.fields.containerId = site.id;
      if (schedule && getSite(world, call)) return { site, schedule };
    }
    throw new Refusal('404', ['This schedule no longer exists', '该充电计划已不存在']);
  };

  // Begins just under five minutes early: for a start at 22:32 the range opens one millisecond
  // after 22:27. A five-minute step that contains the start thus has its own beginning inside the
  // range.
  const getSessionEnergy = (site: Site, { start, end }: ChargingSession) => getEnergy(site).getTotals(start - 5 * MINUTE + 1, end).charger;

  const toRecord = (site: Site, session: ChargingSession, call: Call) => {
    const now = Date.now();
    const minutes = Math.round((Math.min(now, session.end) - session.start) / MINUTE);
    // The slices below rely on the date filling the first ten characters and hours and minutes
    // standing at 11 to 16.
    const [startText, endText] = [session.start, session.end].map((time) => formatYmdHmsFromTs(time, site.zone));
    // Running is tested first, so a charge marked abnormal shows as charging until its end. The
    // filter in record/page uses the same numbers and has to stay in step.
    const status = session.end > now ? 0 : session.isAbnormal ? 2 : 1;
    return {
      chargingRecordId: session.id,
      date: startText!.slice(0, 10),
      startTimeDisplay: startText!.slice(11, 16),
      endTimeDisplay: status === 0 ? '' : endText!.slice(11, 16),
      durationDisplay: call.say([`${Math.floor(minutes / 60)} h ${minutes % 60} min`, `${Math.floor(minutes / 60)}小时${minutes % 60}分`]),
      status,
      statusDisplay: call.say(status === 0 ? ['Charging', '充电中'] : status === 1 ? ['Completed', '已完成'] : ['Interrupted', '异常结束']),
      stopReason: status === 2 ? call.say(interrupted) : '',
      energyKwh: round(getSessionEnergy(site, session)),
    };
  };

  const weekdays: Text[] = [
    ['Mon', '周一'],
    ['Tue', '周二'],
    ['Wed', '周三'],
    ['Thu', '周四'],
    ['Fri', '周五'],
    ['Sat', '周六'],
    ['Sun', '周日'],
  ];
  const toSchedule = (schedule: Schedule, call: Call) => {
    // Days count from 1 for Monday, so "1,3,5" becomes Mon, Wed, Fri. Splitting an absent value
    // yields one empty part, which the filter removes.
    const days = String(schedule.repeatDays ?? '')
      .split(',')
      .filter(Boolean)
      .map((day) => call.say(weekdays[Number(day) - 1] ?? day));
    const start = String(schedule.startTime);
    // Counted from the end, so that it finds 22:30 in "22:30:00" as well as behind a leading date.
    const clock = start.slice(-8, -3);
    const [hour, minute] = clock.split(':').map(Number);
    // Minutes since midnight of the starting day. 11:00 with 7200 seconds gives 780, shown as
    // 13:00; 23:00 with three hours gives 1560, shown as 02:00 with crossDay 1.
    const end = hour! * 60 + minute! + Number(schedule.duration ?? 0) / 60;
    const endClock = `${String(Math.floor(end / 60) % 24).padStart(2, '0')}:${String(Math.floor(end) % 60).padStart(2, '0')}`;
    return {
      ...schedule,
      repeatDaysDisplay: schedule.ruleType === 2 ? days.join(call.isChinese ? '、' : ', ') : start.slice(0, 10),
      repeatDisplay: call.say(schedule.ruleType === 2 ? ['Every week', '每周重复'] : ['Once', '仅一次']),
      timeRange: schedule.isFullStop === 1 ? call.say([`${clock} until full`, `${clock} 至充满`]) : `${clock} - ${endClock}`,
      crossDay: schedule.isFullStop === 1 ? 0 : Math.floor(end / 1440),
    };
  };

  /** The nights of the asked range on which the car was charged. */
  const getSessions = (site: Site, call: Call) => {
    // Capped at the present, or planned charges would be counted too. Only the start has to lie in
    // the range.
    const end = Math.min(Date.now(), call.number('endTime'));
    return site.chargingSessions.filter(({ start }) => start >= call.number('startTime') && start <= end);
  };
  const listDays = (site: Site, call: Call) =>
    getBuckets(call.number('startTime'), Math.min(call.number('endTime'), Date.now()), 2, site.zone).map(({ from, to }) => {
      const fullDateStr = formatYmdHmsFromTs(from, site.zone).slice(0, 10);
      const energyKwh = round(getEnergy(site).getTotals(from, to).charger);
      return { timestamp: from, dateStr: fullDateStr.slice(5), fullDateStr, energyKwh, energyDisplay: `${energyKwh} kWh` };
    });

  return {
    'POST /quon/v1/charging/monitor/status': (call) => {
      const site = getChargerSite(call);
      const { status, minutes } = getChargerStatus(site);
      const latest = getLatestSession(site);
      // Zero unless status is 3, so also in the first seconds after the start. At 32 A the power
      // below is 32 * 230 / 1000 = 7.36 kW.
      const current = status === 3 ? (latest?.amperes ?? 0) : 0;
      return {
        status,
        lastCommunicationTime: formatYmdHmsFromTs(Date.now(), site.zone),
        canStartCharging: status !== 3,
        canStopCharging: status === 3,
        chargIngMinute: minutes,
        stopReason: status === 4 && latest ? call.say(latest.isAbnormal ? interrupted : ['The car is full or was stopped', '车辆已充满或已停止']) : '',
        power: ((current * VOLTAGE) / 1000).toFixed(2),
        powerUnit: 'kW',
        voltage: String(VOLTAGE),
        voltageUnit: 'V',
        current: String(current),
        currentUnit: 'A',
        energy: status === 2 || !latest ? '0' : getSessionEnergy(site, latest).toFixed(2),
        energyUnit: 'kWh',
      };
    },

    'POST /quon/v1/charging/monitor/control': (call) => {
      const site = getChargerSite(call);
      const now = Date.now();
      const running = getRunningSession(site.chargingSessions);
      // Any command other than 1 stops the charge, a missing one included.
      if (call.number('command') === 1) {
        if (site.isIslanded) throw new Refusal('409', ['The home runs without the grid. The car has to wait', '家庭正在离网运行，暂不能充电']);
        if (running) throw new Refusal('409', ['The car is charging already', '车辆正在充电']);
        // Inserted before the first planned charge, or at the end if there is none, because the
        // searches by time need the list ordered by start.
        const next = site.chargingSessions.findIndex(({ start }) => start > now);
        const session = { id: String(now), start: now, end: now + 4 * 60 * MINUTE, amperes: getState(site).current, isAbnormal: false };
        site.chargingSessions.splice(next < 0 ? site.chargingSessions.length : next, 0, session);
      } else {
        if (!running) throw new Refusal('409', ['The car is not charging', '车辆未在充电']);
        // The session stays as a record; with its end at the present it no longer counts as
        // running.
        running.end = now;
      }
      getEnergy(site).forgetCurrentSlot();
      return true;
    },

    'POST /quon/v1/charging/monitor/chargeCurrent': (call) => ({ current: getState(getChargerSite(call)).current, ...limits }),

    'POST /quon/v1/charging/monitor/chargePileInfo': (call) => {
      const { current, schedules } = getState(getChargerSite(call));
      return { current, enabledScheduleCount: schedules.filter(({ status }) => status === 1).length };
    },

    'POST /quon/v1/charging/record/page': (call) => {
      const site = getChargerSite(call);
      const wanted = call.list('status').map(Number);
      // Planned charges stay hidden, and an empty status list means all. filter returns a new
      // array, so reverse leaves the site's own order intact.
      const records = site.chargingSessions
        .filter(({ start, end, isAbnormal }) => start <= Date.now() && (wanted.length === 0 || wanted.includes(end > Date.now() ? 0 : isAbnormal ? 2 : 1)))
        .reverse();
      const page = call.page(records);
      return { ...page, list: page.list.map((session) => toRecord(site, session, call)) };
    },

    'POST /quon/v1/charging/schedule/list': (call) => getState(getChargerSite(call)).schedules.map((schedule) => toSchedule(schedule, call)),

    'POST /quon/v1/charging/schedule/add': (call) => {
      const { schedules } = getState(getChargerSite(call));
      const { containerId: _site, ...rule } = call.fields;
      lastScheduleId += 1;
      // Id and status follow the spread, so values sent by the caller can't replace them.
      schedules.push({ ...rule, scheduleId: String(lastScheduleId), status: 1 });
      return true;
    },

    'POST /quon/v1/charging/schedule/modify': (call) => {
      const { containerId: _site, scheduleId: _id, ...rule } = call.fields;
      // The days are emptied before the new rule is applied, so a weekly schedule changed to a
      // single one doesn't keep them. Other fields that the call leaves out stay as they were.
      Object.assign(findSchedule(call).schedule, { repeatDays: '' }, rule);
      return true;
    },

    'POST /quon/v1/charging/schedule/delete': (call) => {
      const { site, schedule } = findSchedule(call);
      const state = getState(site);
      // Compared by identity within the site that findSchedule returned, since other homes use the
      // same ids.
      state.schedules = state.schedules.filter((other) => other !== schedule);
      return true;
    },

    'POST /quon/v1/charging/schedule/switch': (call) => {
      findSchedule(call).schedule.status = call.number('status');
      return true;
    },

    'GET /quon/v1/charging/ocpp/getBaseUrl': () => 'wss://ocpp.example.com/charger',

    'POST /quon/v1/charging/analysis/stat': (call) => {
      const site = getChargerSite(call);
      const totalEnergyKwh = round(getEnergy(site).getTotals(call.number('startTime'), call.number('endTime')).charger);
      return { chargingCount: getSessions(site, call).length, totalEnergyKwh, totalEnergyDisplay: `${totalEnergyKwh} kWh` };
    },
    'POST /quon/v1/charging/analysis/chart': (call) => listDays(getChargerSite(call), call),
    'POST /quon/v1/charging/analysis/detail': (call) =>
      call.page(
        listDays(getChargerSite(call), call)
          .filter(({ energyKwh }) => energyKwh > 0)
          .reverse(),
      ),
  };
}

/** The charger's current limit travels as a device parameter. */
export function setChargingCurrent(site: Site, value: number) {
  // Written as a negated range so that NaN is refused too; 6 and 32 themselves are allowed.
  if (!(value >= limits.minCurrent && value <= limits.maxCurrent)) {
    throw new Refusal('400', [`Choose ${limits.minCurrent} to ${limits.maxCurrent} A`, `请选择${limits.minCurrent}至${limits.maxCurrent}A`]);
  }
  getState(site).current = value;
  // A running charge takes the new current at once; planned ones keep theirs.
  const running = getRunningSession(site.chargingSessions);
  if (running) running.amperes = value;
  getEnergy(site).forgetCurrentSlot();
}
