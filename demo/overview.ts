/*
 * Answers the home screen's questions about a site: present powers, totals, stored charge, prices
 * and weather. The routes look the site up for the call and take their figures from its energy
 * model, rounding them only for the answer. Setting the price is the one route that changes the
 * site; later answers show the new prices and currency.
 */
import { formatYmdHmsFromTs, getPartsInTimeZone } from '../src/lib/siteTime';
import type { Climate } from '../src/services/api/common';
import { Refusal, type Call, type Routes } from './call';
import { getChargerStatus, hasCharger } from './charger';
import { deviceIds } from './deviceRecord';
import { hasCollector } from './devices';
import { getEnergy, getSavings } from './energy';
import { getOverviewPeriod } from './periods';
import { readPicture, toDataAddress } from './pictures';
import { noise, round } from './random';
import type { Site } from './sampleSites';
import { getRunningMode } from './strategies';
import { getSite, type World } from './world';

function getRunStatus(site: Site, call: Call) {
  // Without its collector a plant tells nothing, neither devices nor powers.
  const isSilent = !hasCollector(site);
  // Gives null for a part the site lacks, whose id arrives as false, and for every part of a
  // silent plant.
  const device = (deviceId: string | false) => (deviceId && !isSilent ? { containerId: site.id, deviceId } : null);
  const ids = deviceIds(site);
  const linked = {
    pcsOverviewDTO: device(ids.pcs),
    batteryOverviewDTO: device(site.batteryKwh > 0 && ids.battery),
    cameraOverviewDTO: device(site.isFullHome && `${site.id}-camera-1`),
    distributionBoxOverviewDTO: device(site.isFullHome && ids.smartPanel),
    heatPumpOverviewDTO: null,
    dieselGeneratorOverviewDTO: null,
  };
  const { name, mode } = getRunningMode(site);
  const common = { ...linked, workModeId: mode, workModeName: call.say(name), gridTied: site.isIslanded ? 0 : 1 };
  // Leaves before any power is worked out, so these answers carry no power fields at all, not
  // zeros.
  if (isSilent || site.status === 2) return { ...common, status: 0, chargePileOverviewDTO: null };

  const { time, ...powers } = getEnergy(site).getCurrent();
  // A positive battery figure is power it gives, a negative one power it takes. With 5 from the
  // sun, -2 at the battery, a load of 1 and no charging, the grid figure below is 2, a surplus.
  const [pv, load, charger, battery] = [powers.pv, powers.load, powers.charger, powers.battery].map((value) => round(value));
  // Only the charge above the reserve counts: at 60 % with a reserve of 20 % and 10 kWh that is 4
  // kWh, which lasts 5 hours at a load of 0.8 kW. Below the reserve it is negative and shown as 0
  // hours; loads under 0.3 kW count as 0.3, which also keeps the division from zero.
  const stored = ((powers.soc - site.reserveSoc) / 100) * site.batteryKwh;
  const charging = hasCharger(site) ? getChargerStatus(site) : null;
  return {
    ...common,
    status: site.status === 3 ? -1 : 1,
    pvPower: pv,
    pvPowerUnit: 'kW',
    loadPower: load,
    loadPowerUnit: 'kW',
    esPower: battery,
    esPowerUnit: 'kW',
    // The balance of the rounded figures, so that the shown ones add up.
    gridPower: round(pv! + battery! - load! - charger!),
    gridPowerUnit: 'kW',
    esSoc: Math.round(powers.soc),
    esSocUnit: '%',
    esSelfSupplyHour: round(Math.max(0, stored) / Math.max(0.3, powers.load), 1),
    otherSupplyPower: null,
    otherSupplyPowerUnit: 'kW',
    energySupplySystemStatusDesc: call.say(site.status === 3 ? ['The inverter reports a fault', '逆变器故障'] : ['Running normally', '系统运行正常']),
    latestUpdateTimeStr: formatYmdHmsFromTs(time, site.zone),
    chargePileOverviewDTO: charging && {
      ...device(ids.charger),
      power: charger,
      powerUnit: 'kW',
      duration: round(charging.minutes / 60, 1),
      durationUnit: 'h',
      status: charging.status,
    },
  };
}

export function createOverview(world: World): Routes {
  const getToday = (site: Site) => {
    const { start, end } = getOverviewPeriod(site, 1);
    return getEnergy(site).getTotals(start, end);
  };

  return {
    'GET /quon/v1/overview/getHomeRunStatus': (call) => getRunStatus(getSite(world, call), call),

    'GET /quon/v1/overview/getHomeStatistics': (call) => {
      const site = getSite(world, call);
      const today = getToday(site);
      const total = getEnergy(site).getTotals(site.createdAt, Date.now());
      // The car's charging counts as use. With 20 kWh used and 5 bought, the rate is 75 %; with
      // nothing used it is 0, as there is nothing to divide by.
      const used = today.load + today.charger;
      return {
        selfSufficientRate: used > 0 ? Math.round((1 - today.buy / used) * 100) : 0,
        selfSufficientRateUnit: '%',
        todayGeneratedEle: round(today.pv),
        todayGeneratedEleUnit: 'kWh',
        totalGeneratedEle: round(total.pv, 0),
        totalGeneratedEleUnit: 'kWh',
        todayRevenue: round(getSavings(site, today)),
        todayRevenueUnit: site.price.currency,
        totalRevenue: round(getSavings(site, total)),
      };
    },

    'GET /quon/v1/statistics/getHomeElectricityOverview': (call) => {
      const site = getSite(world, call);
      const today = getToday(site);
      return {
        pvGeneration: round(today.pv),
        pvGenerationUnit: 'kWh',
        batteryRemaining: round((getEnergy(site).getCurrent().soc / 100) * site.batteryKwh),
        batteryRemainingUnit: 'kWh',
        gridPurchase: round(today.buy),
        gridPurchaseUnit: 'kWh',
        gridSold: round(today.sell),
        gridSoldUnit: 'kWh',
      };
    },

    'GET /quon/v1/overview/listHomeSoc': (call) => {
      const site = getSite(world, call);
      // Taken once, so that both ends of the 24 hours hang on the same moment.
      const now = Date.now();
      // The status follows the battery's sign: -1.2 kW is charging and gives 1, 1.2 kW is
      // discharging and gives 2, and anything under 0.01 kW either way counts as resting, 0.
      return getEnergy(site)
        .getSlots(now - 24 * 3_600_000, now)
        .map(({ time, soc, battery }) => ({
          timeStamp: time,
          timeStampStr: formatYmdHmsFromTs(time, site.zone),
          value: round(soc, 1),
          status: Math.abs(battery) < 0.01 ? 0 : battery < 0 ? 1 : 2,
          unit: '%',
        }));
    },

    'GET /quon/v1/overview/getHomeFixElePrice': (call) => {
      const { buy, sell, currency } = getSite(world, call).price;
      return { buyPrice: buy, sellPrice: sell, currencyCode: currency, unit: `${currency}/kWh` };
    },

    'POST /quon/v1/overview/setHomeFixElePrice': (call) => {
      const [buy, sell, currency] = [call.number('buyPrice', NaN), call.number('sellPrice', NaN), call.text('currencyCode')];
      // A missing price arrives as NaN, which fails each comparison; asking for the valid range
      // and negating it therefore refuses it too. Zero is allowed, and the currency must not be
      // empty.
      if (!(buy >= 0 && buy < 100 && sell >= 0 && sell < 100 && currency)) throw new Refusal('400', ['Enter prices from 0 to 99.99', '请输入0至99.99的电价']);
      getSite(world, call).price = { buy, sell, currency };
      return true;
    },

    'GET /quon/v1/home/getClimate': (call): Climate => {
      const { id, zone, latitude } = getSite(world, call);
      const { hour, month } = getPartsInTimeZone(Date.now(), zone);
      // Runs from 1 in midsummer to -1 in midwinter. The warmest month is January south of the
      // equator and July elsewhere.
      const summer = Math.cos(((month - (latitude < 0 ? 1 : 7)) * Math.PI) / 6);
      // A yearly mean, 7 degrees either way for the season and 4 for the time of day, warmest at
      // 15:00. A southern January gives 18 + 7 + 4 = 29 at 15:00 and 21 at 3:00.
      const celsius = Math.round((latitude < 0 ? 18 : 11) + 7 * summer + 4 * Math.cos(((hour - 15) * Math.PI) / 12));
      // Night comes first, so clouds are drawn only from 6:00 until 20:00.
      const icon = hour < 6 || hour >= 20 ? 'moon' : noise(`${id} sky ${hour}`) < 0.3 ? 'cloud' : 'sun';
      return {
        temperature: call.account.temperature === '℉' ? `${Math.round(celsius * 1.8 + 32)}℉` : `${celsius}℃`,
        weatherIcon: toDataAddress(readPicture(icon)),
      };
    },
  };
}
