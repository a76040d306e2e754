import { getTimeZoneOffsetMs } from '../src/lib/siteTime';
import { getChargingPower } from './chargingSessions';
import { noise } from './random';
import type { Site } from './sampleSites';

export const SLOT = 5 * 60_000;
/** The part of the home's load that hangs on the panel's backup circuits. */
export const BACKUP_SHARE = 0.62;

const HOUR = 3_600_000;
const DAY = 24 * HOUR;

/** Powers in kW during five minutes. What comes in equals what goes out, always. */
export type Slot = {
  time: number;
  pv: number;
  /** The home without its charger. */
  load: number;
  charger: number;
  /** Above 0 the battery gives, below 0 it takes. */
  battery: number;
  /** Above 0 the site sells, below 0 it buys. */
  grid: number;
  soc: number;
};

/** Energies in kWh. */
export type Totals = { pv: number; load: number; charger: number; charge: number; discharge: number; buy: number; sell: number };

/** Height of the sun over the horizon, as a sine; 0 at night. */
function getSunHeight({ latitude, longitude }: Site, time: number): number {
  const dayOfYear = (time / DAY - Date.UTC(new Date(time).getUTCFullYear(), 0) / DAY) | 0;
  const declination = -0.4093 * Math.cos((2 * Math.PI * (dayOfYear + 10)) / 365);
  const solarHour = (time % DAY) / HOUR + longitude / 15;
  const phi = (latitude * Math.PI) / 180;
  return Math.max(0, Math.sin(phi) * Math.sin(declination) + Math.cos(phi) * Math.cos(declination) * Math.cos(((solarHour - 12) * Math.PI) / 12));
}

function getPvPower(site: Site, time: number): number {
  const day = Math.floor((time + (site.longitude / 15) * HOUR) / DAY);
  const clearness = 0.35 + 0.65 * Math.sqrt(noise(`${site.id} sky ${day}`));
  const cloud = 1 - (1 - clearness) * noise(`${site.id} cloud ${Math.floor(time / (4 * SLOT))}`);
  return site.pvKw * 0.88 * getSunHeight(site, time) ** 1.15 * clearness * cloud;
}

const bump = (hour: number, middle: number, width: number) => Math.exp(-(((hour - middle) / width) ** 2));

function getLoadPower(site: Site, time: number, localHour: number): number {
  const size = 0.4 + site.pvKw / 9;
  const habit = 0.32 + 1.1 * bump(localHour, 7.4, 1.1) + 0.35 * bump(localHour, 13, 2.5) + 1.9 * bump(localHour, 19.2, 1.9);
  return size * habit * (0.8 + 0.4 * noise(`${site.id} load ${Math.floor(time / SLOT)}`));
}

/** Everything that a site has generated, stored, used and traded since it was built, five minutes at a time. */
export class EnergyHistory {
  private readonly slots: Slot[] = [];
  private readonly start: number;

  constructor(private readonly site: Site) {
    this.start = Math.floor(site.createdAt / HOUR) * HOUR;
  }

  private continueTo(time: number) {
    const { site, slots } = this;
    let offset = 0;
    for (let next = this.start + slots.length * SLOT, isFirst = true; next <= time; next += SLOT, isFirst = false) {
      if (isFirst || next % HOUR === 0) offset = getTimeZoneOffsetMs(next, site.zone);
      slots.push(this.makeSlot(next, ((next + offset) % DAY) / HOUR, slots.at(-1)?.soc ?? 50));
    }
  }

  private makeSlot(time: number, localHour: number, socBefore: number): Slot {
    const { site } = this;
    const sun = site.isInverterOff ? 0 : getPvPower(site, time);
    const need = getLoadPower(site, time, localHour) * (site.isIslanded ? BACKUP_SHARE : 1);
    const charger = site.isIslanded ? 0 : getChargingPower(site.chargingSessions, time + SLOT - 1);
    const hours = SLOT / HOUR;
    const stored = (socBefore / 100) * site.batteryKwh;
    const limit = site.batteryKwh / 3;
    // The battery carries the home through the night; the car is not worth a cycle.
    const wanted = need > sun ? need - sun : Math.min(0, need + charger - sun);
    const available = Math.max(0, stored - (site.reserveSoc / 100) * site.batteryKwh) / hours;
    const room = (site.batteryKwh - stored) / hours;
    const battery = site.isInverterOff ? 0 : Math.max(-limit, -room, Math.min(limit, available, wanted));
    const soc = site.batteryKwh > 0 ? ((stored - battery * hours) / site.batteryKwh) * 100 : 0;
    // Without the grid the roof gives no more than is taken, and the home takes no more than there is.
    const pv = site.isIslanded ? Math.min(sun, need - battery) : sun;
    const load = site.isIslanded ? Math.min(need, pv + battery) : need;
    return { time, pv, load, charger, battery, grid: pv + battery - load - charger, soc };
  }

  /** A command takes effect at once, not with the next five minutes. */
  forgetCurrentSlot() {
    const now = Date.now();
    while (this.slots.length > 0 && this.slots.at(-1)!.time + SLOT > now) this.slots.pop();
  }

  getSlots(from: number, to: number): Slot[] {
    const end = Math.min(to, Date.now());
    this.continueTo(end);
    const index = (time: number) => Math.max(0, Math.ceil((time - this.start) / SLOT));
    return this.slots.slice(index(from), index(end + 1));
  }

  getCurrent(): Slot {
    this.continueTo(Date.now());
    return this.slots.at(-1)!;
  }

  getTotals(from: number, to: number): Totals {
    const totals: Totals = { pv: 0, load: 0, charger: 0, charge: 0, discharge: 0, buy: 0, sell: 0 };
    const hours = SLOT / HOUR;
    for (const { pv, load, charger, battery, grid } of this.getSlots(from, to)) {
      totals.pv += pv * hours;
      totals.load += load * hours;
      totals.charger += charger * hours;
      totals[battery > 0 ? 'discharge' : 'charge'] += Math.abs(battery) * hours;
      totals[grid > 0 ? 'sell' : 'buy'] += Math.abs(grid) * hours;
    }
    return totals;
  }
}

const histories = new WeakMap<Site, EnergyHistory>();

export function getEnergy(site: Site): EnergyHistory {
  const history = histories.get(site) ?? new EnergyHistory(site);
  histories.set(site, history);
  return history;
}

/** What the own roof and battery saved, and what the grid paid. */
export function getSavings({ price }: Site, { load, charger, buy, sell }: Totals): number {
  return (load + charger - buy) * price.buy + sell * price.sell;
}
