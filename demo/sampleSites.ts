/*
 * Builds the plants the demo serves, as plain objects in memory. createSites gives four
 * hand-written sites and 496 numbered ones, 500 in all, while createNewSite turns a form into one
 * more. They all pass through makeSite, which lays the details of a site over the defaults and
 * those of its place. Nothing is cached: a second call gives new objects, with dates counted back
 * from that moment, so a caller must hold on to the sites for changes to last.
 */
import type { Text } from './call';
import { createSessions, type ChargingSession } from './chargingSessions';

export type Member = { id: string; accountId: string; role: 1 | 2 | 3 };

export type Site = {
  id: string;
  name: Text;
  /** 1 online, 2 offline, 3 fault, 4 being prepared. */
  status: 1 | 2 | 3 | 4;
  zone: string;
  countryCode: string;
  country: Text;
  stateCode: string;
  state: Text;
  city: Text;
  cityId: number;
  street: string;
  streetTwo: string;
  postCode: string;
  email: string;
  pvKw: number;
  batteryKwh: number;
  /** A full home has a charger, a smart panel, rooms and cameras. */
  isFullHome: boolean;
  /** A guest house has a few smart devices in each of its rooms. */
  guestRooms: number;
  /** Tells the maker of the inverter, and with it the work modes on offer. */
  frontSystemType: string;
  latitude: number;
  longitude: number;
  /** The panel has cut the home off the grid. */
  isIslanded: boolean;
  /** Its owner has switched the inverter off. */
  isInverterOff: boolean;
  /** What the battery keeps for a power cut, in percent. */
  reserveSoc: number;
  chargingSessions: ChargingSession[];
  createdAt: number;
  members: Member[];
  price: { buy: number; sell: number; currency: string };
  controlPassword: string | null;
};

const DAY = 86_400_000;
/**
 * Counts back from the moment of the call, not from midnight, so two calls can differ by some
 * milliseconds.
 */
const daysAgo = (days: number) => Date.now() - days * DAY;

const sydney = {
  zone: 'Australia/Sydney',
  latitude: -33.87,
  longitude: 151.2,
  countryCode: 'AU',
  country: ['Australia', '澳大利亚'],
  stateCode: 'AU.02',
  state: ['New South Wales', '新南威尔士州'],
  city: ['Sydney', '悉尼'],
  cityId: 2147714,
  price: { buy: 0.32, sell: 0.07, currency: 'AUD' },
} as const;

const berlin = {
  zone: 'Europe/Berlin',
  latitude: 52.52,
  longitude: 13.4,
  countryCode: 'DE',
  country: ['Germany', '德国'],
  stateCode: 'DE.16',
  state: ['Berlin', '柏林'],
  city: ['Berlin', '柏林'],
  cityId: 2950159,
  price: { buy: 0.36, sell: 0.08, currency: 'EUR' },
} as const;

type Place = typeof sydney | typeof berlin;
/**
 * The picked fields have no default in makeSite and must be given; any other field of a site may
 * be given to replace its default.
 */
type SiteDetails = Pick<Site, 'id' | 'name' | 'street' | 'postCode' | 'pvKw' | 'batteryKwh'> & Partial<Site>;

/**
 * Later entries win: place, then defaults, then details. A key passed as undefined would therefore
 * wipe out its default. The price is copied because the place object is shared: a new price set on
 * one site would otherwise show up on its neighbours.
 */
function makeSite(place: Place, details: SiteDetails): Site {
  return {
    ...place,
    price: { ...place.price },
    status: 1,
    streetTwo: '',
    email: 'owner@example.com',
    isFullHome: false,
    guestRooms: 0,
    isIslanded: false,
    isInverterOff: false,
    reserveSoc: 10,
    frontSystemType: 'front_system_type_0006',
    chargingSessions: [],
    createdAt: daysAgo(420),
    members: [],
    controlPassword: null,
    ...details,
  };
}

/** A site of an installer's form: it waits for its data collector. */
export const createNewSite = (id: string, form: Omit<SiteDetails, 'id'>) => makeSite(sydney, { ...form, id, status: 4, createdAt: Date.now() });

const suburbs = [
  ['Manly', '2095'],
  ['Bondi', '2026'],
  ['Newtown', '2042'],
  ['Parramatta', '2150'],
  ['Cronulla', '2230'],
  ['Hornsby', '2077'],
  ['Penrith', '2750'],
  ['Chatswood', '2067'],
  ['Marrickville', '2204'],
  ['Balmain', '2041'],
] as const;
const streets = ['Acacia Avenue', 'Banksia Street', 'Church Street', 'Duke Road', 'Elm Grove', 'Forest Way', 'Grevillea Place'] as const;

/** The rest of the installer's customers: enough to search and page through. */
function createCustomerSites(count: number): Site[] {
  // The values come from the index alone, so the list has the same mix each time; only the dates
  // move. The status tests run in order: index 7 gives 3, index 5 gives 2, index 0 gives 4, and
  // index 294, which meets the first two tests, gives 3.
  return Array.from({ length: count }, (_, index) => {
    // The remainder keeps the index inside the list, which is what makes the non-null assertion
    // hold.
    const [suburb, postCode] = suburbs[index % suburbs.length]!;
    const street = `${index + 1} ${streets[index % streets.length]!}`;
    // Index 5 becomes site 2006, Hornsby 6, at 6 Forest Way, with 5 + 5 × 1.65 = 13.25 kW, a 5 kWh
    // battery and an age of 13 days. An index divisible by 4 has no battery.
    return makeSite(sydney, {
      id: String(2001 + index),
      name: `${suburb} ${index + 1}`,
      status: index % 41 === 7 ? 3 : index % 17 === 5 ? 2 : index % 97 === 0 ? 4 : 1,
      street: `${street}, ${suburb}`,
      postCode,
      pvKw: 5 + (index % 6) * 1.65,
      batteryKwh: [0, 5, 10, 13.5][index % 4]!,
      frontSystemType: `front_system_type_000${6 + (index % 3)}`,
      email: `customer${index + 1}@example.com`,
      createdAt: daysAgo(3 + index * 2),
    });
  });
}

export function createSites({ ownerId, memberId }: { ownerId: string; memberId: string }): Site[] {
  // The ids 1001 to 1004 stay clear of the numbered customers, which run from 2001 to 2496. The
  // charging sessions of 1001 begin 420 days back, as far as its default createdAt.
  return [
    makeSite(sydney, {
      id: '1001',
      name: ['Harbour House', '海港之家'],
      street: '18 Wharf Road, Birchgrove',
      postCode: '2041',
      pvKw: 9.9,
      batteryKwh: 20,
      isFullHome: true,
      chargingSessions: createSessions(daysAgo(420), sydney.zone),
      members: [
        { id: '5001', accountId: ownerId, role: 1 },
        { id: '5002', accountId: memberId, role: 3 },
      ],
    }),
    makeSite(berlin, {
      id: '1002',
      name: ['Berlin Flat', '柏林公寓'],
      street: 'Bergmannstraße 12',
      postCode: '10961',
      pvKw: 2.4,
      batteryKwh: 5,
      frontSystemType: 'front_system_type_0007',
      createdAt: daysAgo(200),
      members: [{ id: '5003', accountId: ownerId, role: 1 }],
    }),
    makeSite(sydney, { id: '1003', name: ['Beach Cottage', '海滨小屋'], street: '3 Ocean Parade, Palm Beach', postCode: '2108', pvKw: 5, batteryKwh: 10 }),
    makeSite(sydney, {
      id: '1004',
      name: ['Palm Lodge', '棕榈民宿'],
      street: '27 Barrenjoey Road, Palm Beach',
      postCode: '2108',
      pvKw: 13.2,
      batteryKwh: 20,
      guestRooms: 40,
      frontSystemType: 'front_system_type_0008',
    }),
    ...createCustomerSites(496),
  ];
}
