/*
 * Holds a small table of countries with their time zones, states and cities, and answers the
 * searches that a site form makes in it. The searches build on each other: a country's code leads
 * to its states, and a state's code leads to its cities. The table is only read here, and
 * findCountry gives other modules the same entries.
 */
import type { Routes, Text } from './call';

/**
 * The order matters: the handlers and the table take these apart by position.
 */
type City = [id: number, name: string, chinese: string];
type State = { code: string; name: Text; cities: City[] };
type Country = { id: number; code: string; name: Text; zones: string[]; states: State[] };

/**
 * Gathers the cities from the remaining arguments, so a state in the table fits on one line.
 */
const state = (code: string, name: string, chinese: string, ...cities: City[]): State => ({ code, name: [name, chinese], cities });

/**
 * State codes must be unique across all countries, because the city search gets only a state's
 * code and finds the country through it.
 */
export const countries: Country[] = [
  {
    id: 36,
    code: 'AU',
    name: ['Australia', '澳大利亚'],
    zones: ['Australia/Sydney', 'Australia/Melbourne', 'Australia/Brisbane', 'Australia/Adelaide', 'Australia/Darwin', 'Australia/Perth', 'Australia/Hobart'],
    states: [
      state('AU.02', 'New South Wales', '新南威尔士州', [2147714, 'Sydney', '悉尼'], [2155472, 'Newcastle', '纽卡斯尔'], [2171507, 'Wollongong', '伍伦贡']),
      state('AU.07', 'Victoria', '维多利亚州', [2158177, 'Melbourne', '墨尔本'], [2165798, 'Geelong', '吉朗']),
      state('AU.04', 'Queensland', '昆士兰州', [2174003, 'Brisbane', '布里斯班'], [2172797, 'Cairns', '凯恩斯']),
      state('AU.05', 'South Australia', '南澳大利亚州', [2078025, 'Adelaide', '阿德莱德']),
      state('AU.08', 'Western Australia', '西澳大利亚州', [2063523, 'Perth', '珀斯']),
      state('AU.06', 'Tasmania', '塔斯马尼亚州', [2163355, 'Hobart', '霍巴特']),
    ],
  },
  {
    id: 156,
    code: 'CN',
    name: ['China', '中国'],
    zones: ['Asia/Shanghai', 'Asia/Urumqi'],
    states: [
      state('CN.23', 'Shanghai', '上海市', [1796236, 'Shanghai', '上海']),
      state('CN.30', 'Guangdong', '广东省', [1795565, 'Shenzhen', '深圳'], [1809858, 'Guangzhou', '广州']),
      state('CN.02', 'Zhejiang', '浙江省', [1808926, 'Hangzhou', '杭州'], [1799397, 'Ningbo', '宁波']),
    ],
  },
  {
    id: 276,
    code: 'DE',
    name: ['Germany', '德国'],
    zones: ['Europe/Berlin'],
    states: [
      state('DE.16', 'Berlin', '柏林', [2950159, 'Berlin', '柏林']),
      state('DE.02', 'Bavaria', '巴伐利亚州', [2867714, 'Munich', '慕尼黑'], [2861650, 'Nuremberg', '纽伦堡']),
      state('DE.04', 'Hamburg', '汉堡', [2911298, 'Hamburg', '汉堡']),
    ],
  },
  {
    id: 554,
    code: 'NZ',
    name: ['New Zealand', '新西兰'],
    zones: ['Pacific/Auckland', 'Pacific/Chatham'],
    states: [
      state('NZ.E7', 'Auckland', '奥克兰大区', [2193733, 'Auckland', '奥克兰']),
      state('NZ.E9', 'Canterbury', '坎特伯雷大区', [2192362, 'Christchurch', '克赖斯特彻奇']),
    ],
  },
  {
    id: 840,
    code: 'US',
    name: ['United States', '美国'],
    zones: ['America/New_York', 'America/Chicago', 'America/Denver', 'America/Phoenix', 'America/Los_Angeles', 'America/Anchorage', 'Pacific/Honolulu'],
    states: [
      state('US.CA', 'California', '加利福尼亚州', [5368361, 'Los Angeles', '洛杉矶'], [5391959, 'San Francisco', '旧金山']),
      state('US.NY', 'New York', '纽约州', [5128581, 'New York', '纽约']),
      state('US.TX', 'Texas', '得克萨斯州', [4671654, 'Austin', '奥斯汀'], [4699066, 'Houston', '休斯敦']),
    ],
  },
];

/** A country by its name in either language, or by its code: site forms send what they show. */
export const findCountry = (name: string) => countries.find((country) => [country.code, ...country.name].includes(name));

export function createGeography(): Routes {
  return {
    'POST /quon/v1/geo/searchCountry': (call) => {
      const wanted = call.text('countryName').toLowerCase();
      // Matches any part of the name in either language, without regard to case: 'aus' finds
      // Australia and '国' finds China, Germany and the United States. Both names are returned
      // whatever the caller's language.
      return countries
        .filter(({ name }) => [...name].some((one) => one.toLowerCase().includes(wanted)))
        .map(({ id, code, name: [countryNameEn, countryNameCn] }) => ({ id, countryCode: code, countryNameEn, countryNameCn }));
    },
    'POST /quon/v1/geo/searchGeoState': (call) => {
      const country = countries.find(({ code }) => code === call.text('countryCode'));
      // An unknown country gives an empty list. The id is made from the country's id and the
      // state's position: Hamburg, third in Germany, gets 276 * 100 + 2 = 27602. Reordering the
      // states therefore changes their ids, and more than 100 in a country would run into the next
      // country number's range.
      return (country?.states ?? []).map(({ code, name: [admin1NameEn, admin1NameCn] }, index) => ({
        id: country!.id * 100 + index,
        admin1Code: code,
        admin1NameEn,
        admin1NameCn,
        countryCode: country!.code,
      }));
    },
    'POST /quon/v1/geo/searchGeoCity': (call) => {
      const admin1Code = call.text('admin1Code');
      const country = countries.find(({ states }) => states.some(({ code }) => code === admin1Code));
      // Without a matching country this is empty, so the callback below never runs and its
      // country! holds.
      const cities = country?.states.find(({ code }) => code === admin1Code)?.cities ?? [];
      return cities.map(([geonameId, cityNameEn, cityNameCn]) => ({
        id: geonameId,
        geonameId,
        admin1Code,
        countryCode: country!.code,
        cityNameEn,
        cityNameCn,
      }));
    },
    'GET /quon/v1/geo/listTimeZoneByCountry': (call) => countries.find(({ id, code }) => [String(id), code].includes(call.text('countryCode')))?.zones ?? [],
  };
}
