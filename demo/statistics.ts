/*
 * Answers the statistics requests of the app from a site's simulated energy data. A handler finds
 * the site through the call, takes a period from the request or from getOverviewPeriod, and sums
 * energy over it with getTotals. Bar charts go through listBars or getBuckets, while power and
 * charge curves go through listCurve, which picks single slots without summing. Periods and labels
 * follow the site's time zone, and values are rounded last, after the arithmetic.
 */
import { formatYmdHmsFromTs } from '../src/lib/siteTime';
import type { Call, Routes } from './call';
import { deviceIds } from './deviceRecord';
import { BACKUP_SHARE, getEnergy, getSavings, type Slot, type Totals } from './energy';
import { getBuckets, getOverviewPeriod, type Step } from './periods';
import { round } from './random';
import type { Site } from './sampleSites';
import { getSite, type World } from './world';

export function createStatistics(world: World): Routes {
  /** One point for each bar of the asked range, or one for each series of each bar. */
  const listBars = (call: Call, ...readings: ((totals: Totals, site: Site) => number)[]) => {
    const site = getSite(world, call);
    // Keeps the step within 1 to 4: a request for 0 gets 1 and one for 9 gets 4.
    const step = Math.min(4, Math.max(1, call.number('timeRangeType', 1))) as Step;
    return getBuckets(call.number('startTime'), call.number('endTime'), step, site.zone).flatMap(({ from, to }) => {
      const totals = getEnergy(site).getTotals(from, to);
      const time = { timeStamp: from, timeStampStr: formatYmdHmsFromTs(from, site.zone) };
      // The order in which a handler passes its readings is part of the answer: for the grid, type
      // 1 is sold and type 2 bought energy. With one reading the type is left out.
      return readings.map((read, index) => ({ ...time, value: round(read(totals, site)), unit: 'kWh', ...(readings.length > 1 && { type: index + 1 }) }));
    });
  };

  // The keys are used as they stand: getEleStatistics puts them in front of its field names, as in
  // dayChargeEle.
  const getPeriods = (site: Site) => {
    const totals = (periodType: number) => {
      const { start, end } = getOverviewPeriod(site, periodType);
      return getEnergy(site).getTotals(start, end);
    };
    return { day: totals(1), month: totals(3), year: totals(4), total: totals(5) };
  };

  /** Every reading between two times, thinned out to the asked interval. */
  const listCurve = (call: Call, read: (slot: Slot) => number, unit: string) => {
    const site = getSite(world, call);
    // Less than five minutes is raised to five. The filter then keeps slots whose time divides
    // evenly by the interval, so 15 minutes keeps 00:15 and drops 00:20; the values in between are
    // left out, not averaged.
    const interval = Math.max(5, call.number('minuteInterval', 5)) * 60_000;
    return getEnergy(site)
      .getSlots(call.number('startTime'), call.number('endTime'))
      .filter(({ time }) => time % interval === 0)
      .map((slot) => ({ timeStamp: slot.time, timeStampStr: formatYmdHmsFromTs(slot.time, site.zone), value: round(read(slot)), unit }));
  };

  return {
    'POST /quon/v1/statistics/listLoadEleBar': (call) => listBars(call, ({ load, charger }) => load + charger),
    'POST /quon/v1/statistics/listPvEleBar': (call) => listBars(call, ({ pv }) => pv),
    'POST /quon/v1/statistics/listGridEleBar': (call) =>
      listBars(
        call,
        ({ sell }) => sell,
        ({ buy }) => buy,
      ),
    'POST /quon/v1/statistics/listStorageEleBar': (call) =>
      listBars(
        call,
        ({ charge }) => charge,
        ({ discharge }) => discharge,
      ),

    'POST /quon/v1/statistics/listRevenueBar': (call) => {
      const { currency } = getSite(world, call).price;
      // listBars writes kWh on its points, so the unit has to be replaced here with the site's
      // currency.
      return listBars(call, (totals, site) => getSavings(site, totals)).map((point) => ({ ...point, unit: currency }));
    },

    'POST /quon/v1/statistics/listStorageEleTimeMap': (call) => {
      const site = getSite(world, call);
      // The end is cut to now, so hours still ahead are not listed as empty ones.
      return getBuckets(call.number('startTime'), Math.min(call.number('endTime'), Date.now()), 1, site.zone).map(({ from, to }) => {
        const timeStampStr = formatYmdHmsFromTs(from, site.zone);
        // The hour is read from the formatted text, not from the timestamp, to get the hour at the
        // site: a text ending in 14:00:00 gives 14.
        return { hour: Number(timeStampStr.slice(11, 13)), timStamp: from, electricity: round(getEnergy(site).getTotals(from, to).charge), unit: 'kWh' };
      });
    },

    'POST /quon/v1/statistics/listElectricityFlow': (call) => {
      const { pv, load, charger, charge, discharge, buy, sell } = getEnergy(getSite(world, call)).getTotals(call.number('startTime'), call.number('endTime'));
      // The first flow is what remains of the consumption after battery and grid: load 10, charger
      // 2, discharge 3 and buy 4 leave 5. Energy bought to charge the battery can push this below
      // 0, hence the floor. Charging is credited to solar up to what was produced, so charge 8
      // with pv 5 counts as 5.
      const flows = [
        { comeFromType: 1, consumeByType: 0, consumedCount: Math.max(0, load + charger - discharge - buy) },
        { comeFromType: 1, consumeByType: 2, consumedCount: Math.min(charge, pv) },
        { comeFromType: 1, consumeByType: 5, consumedCount: sell },
        { comeFromType: 3, consumeByType: 0, consumedCount: discharge },
        { comeFromType: 4, consumeByType: 0, consumedCount: buy },
      ];
      return flows.map((flow) => ({ ...flow, consumedCount: round(flow.consumedCount) }));
    },

    'POST /quon/v1/statistics/listStorageSocPowerCurve': (call) => ({
      socCurve: listCurve(call, ({ soc }) => soc, '%'),
      powerCurve: listCurve(call, ({ battery }) => battery, 'kW'),
    }),

    'POST /quon/v1/device/searchMeterPower': (call) =>
      listCurve(call, call.list('configIds').some((id) => String(id).includes('load')) ? ({ load, charger }) => -load - charger : ({ grid }) => grid, 'kW'),

    'GET /quon/v1/statistics/getEleStatistics': (call) => {
      const periods = Object.entries(getPeriods(getSite(world, call)));
      const fields = periods.flatMap(([name, { charge, discharge, pv }]) => [
        [`${name}ChargeEle`, round(charge)],
        [`${name}ChargeEleUnit`, 'kWh'],
        [`${name}DischargeEle`, round(discharge)],
        [`${name}DischargeEleUnit`, 'kWh'],
        [`${name}GenerateEle`, round(pv)],
        [`${name}GenerateEleUnit`, 'kWh'],
      ]);
      return Object.fromEntries(fields);
    },

    'GET /quon/v1/statistics/getTypeEleStatistics': (call) => {
      const type = call.number('type', 1);
      // The names chosen here become field names, and toFields adds a unit beside each. Type 4
      // reports consumption under the same generation field that otherwise holds solar output, and
      // an unknown type falls back to solar.
      const pick = ({ pv, load, charger, charge, discharge, buy, sell }: Totals): Record<string, number> => {
        if (type === 2) return { charge, discharge };
        if (type === 3) return { purchase: buy, sold: sell };
        return { generation: type === 4 ? load + charger : pv };
      };
      const toFields = (totals: Totals) =>
        Object.fromEntries(
          Object.entries(pick(totals)).flatMap(([name, value]) => [
            [name, round(value)],
            [`${name}Unit`, 'kWh'],
          ]),
        );
      const { day, month, total } = getPeriods(getSite(world, call));
      return { day: toFields(day), month: toFields(month), total: toFields(total) };
    },

    'POST /quon/v2/statistics/generationStats': (call) => {
      const site = getSite(world, call);
      const { name, start, end, step } = getOverviewPeriod(site, call.number('periodType', 1));
      const bars = getBuckets(start, end, step, site.zone).map(({ from, to }) => {
        const text = formatYmdHmsFromTs(from, site.zone);
        // Cuts the label out of the formatted time by position: hour and minute for a day, year
        // and month for a year, the year alone for the total, and month and day for the rest.
        const label = name === 'day' ? text.slice(11, 16) : name === 'year' ? text.slice(0, 7) : name === 'total' ? text.slice(0, 4) : text.slice(5, 10);
        return { label, timeStampStr: text, totals: getEnergy(site).getTotals(from, to) };
      });
      // Summed over the whole period, not from the rounded bars, so their rounding errors don't
      // add up.
      const total = getEnergy(site).getTotals(start, end);
      return {
        dataComplete: true,
        axisLabels: bars.map(({ label }) => label),
        pvSeries: bars.map(({ timeStampStr, totals }) => ({ timeStampStr, value: round(totals.pv), unit: 'kWh' })),
        gridPurchaseSeries: bars.map(({ timeStampStr, totals }) => ({ timeStampStr, value: round(totals.buy), unit: 'kWh' })),
        pvTotal: round(total.pv),
        pvTotalUnit: 'kWh',
        gridPurchaseTotal: round(total.buy),
        gridPurchaseTotalUnit: 'kWh',
      };
    },

    'GET /quon/v2/energy/load/monitor': (call) => {
      const site = getSite(world, call);
      const { start, end } = getOverviewPeriod(site, call.number('periodType', 1));
      const { load, charger } = getEnergy(site).getTotals(start, end);
      const toEnergy = (energy: number) => ({ energy: round(energy), energyUnit: 'kWh' });
      // The pile is listed just for a full home, and the count below follows from this list.
      const piles = site.isFullHome ? [{ deviceId: deviceIds(site).charger, deviceName: call.say(['EV Charger', '充电桩']), ...toEnergy(charger) }] : [];
      // The load leaves out the charger, which has its own total below. The backup and other
      // shares of the panel add up to the load before rounding.
      return {
        degraded: false,
        periodEle: round(load),
        periodEnergyUnit: 'kWh',
        ...(site.isFullHome && { smartPanel: { backup: toEnergy(load * BACKUP_SHARE), nonBackup: toEnergy(load * (1 - BACKUP_SHARE)) } }),
        chargingPiles: piles,
        chargingPileCount: piles.length,
        chargingPileEnergy: round(charger),
        chargingPileEnergyUnit: 'kWh',
      };
    },

    'POST /quon/v1/device/load/listTimePowerStatistics': (call) => listCurve(call, ({ load, charger }) => load + charger, 'kW'),
    'POST /quon/v2/energy/load/group': (call) => {
      // Current power, not energy over a period, which is why the unit is kW.
      const { load, charger } = getEnergy(getSite(world, call)).getCurrent();
      return [
        { groupName: call.say(['Home', '家庭']), power: round(load), powerUnit: 'kW' },
        { groupName: call.say(['EV Charger', '充电桩']), power: round(charger), powerUnit: 'kW' },
      ];
    },
  };
}
