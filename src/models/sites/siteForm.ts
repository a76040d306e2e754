/*
 * Holds the rules of the form for creating or editing a site. Links and stored profiles, which use
 * many names for the same thing, are first reduced to a SitePrefill of plain texts, and toSiteForm
 * makes the editable form from it. The form keeps numbers as typed; getSaveError judges them, and
 * toSiteRequest trims and converts them for the service. isChanged compares two forms by way of
 * that same request, so a new field of the request counts as a change without further work.
 */
import type { TFunction } from 'i18next';
import { chooseName } from '@/i18n/languages';
import { firstText, isRecord, parseRecord, type Loose } from '@/lib/read';
import { firstParam, type RouteParams } from '@/lib/routeParams';
import type { Country, GeoCity, GeoState } from '@/services/api/geography';
import type { SiteFormRequest } from '@/services/api/site';

export const MAX_NAME_LENGTH = 20;

/** What a link or the opening screen already knows about a site, under the names that they use. */
const prefillKeys = {
  containerId: ['containerId', 'homeId', 'siteId', 'id'],
  name: ['plantName', 'familyName', 'name', 'containerName', 'siteName'],
  email: ['email', 'mail'],
  capacity: ['capacity', 'batteryCapacity', 'esCapacity', 'storageCapacity'],
  pvCapacity: ['pvCapacity', 'pvPower', 'pvInstalledPower', 'photovoltaicCapacity'],
  countryId: ['countryId', 'countryID', 'countryIdValue'],
  countryCode: ['countryCode', 'country'],
  countryName: ['countryName', 'country', 'countryNameCn', 'countryNameEn'],
  timezone: ['timezone', 'timeZone'],
  provinceCode: ['provinceOrStateId', 'provinceCode', 'admin1Code', 'stateCode'],
  provinceName: ['provinceOrState', 'provinceName', 'province', 'stateName', 'admin1NameCn', 'admin1NameEn'],
  cityName: ['cityName', 'city', 'cityNameCn', 'cityNameEn'],
  geonameId: ['geonameId', 'cityId'],
  street1: ['streetAddress', 'street1', 'address1'],
  street2: ['streetAddressTwo', 'detailAddress', 'streetAddress1', 'street2', 'address2'],
  postCode: ['postalCode', 'postCode', 'postcode', 'zipCode'],
} as const;

/**
 * Every field is a text, and an empty one means not known.
 */
export type SitePrefill = Record<keyof typeof prefillKeys, string>;

export type SiteForm = {
  name: string;
  email: string;
  /**
   * Stays as typed, so that an empty field can be told from 0 until the request is built.
   */
  capacity: string;
  pvCapacity: string;
  country: Country | null;
  state: GeoState | null;
  city: GeoCity | null;
  timezone: string;
  street1: string;
  street2: string;
  postCode: string;
};

function parsePayload(text: string): Loose {
  const payload = parseRecord(text);
  // The text is tried as it is first, since a router may have decoded it already. A payload such
  // as {"name":"50% sun"} is then read at once and never reaches the decoding, which would throw
  // on its percent sign.
  if (Object.keys(payload).length > 0 || !text.includes('%')) return payload;
  try {
    // A broken percent sequence throws here; the payload then counts as empty and the link's own
    // parameters still apply.
    return parseRecord(decodeURIComponent(text));
  } catch {
    return {};
  }
}

export function readPrefill(params: RouteParams): SitePrefill {
  const param = (key: string) => firstParam(params[key]);
  // The first of the three parameters that holds a text is the payload; the others are not read.
  const payload = parsePayload(firstText(param('data'), param('site'), param('payload')));
  // The names are tried in turn, each in the payload and then in the link. A plantName in the link
  // therefore wins over a name in the payload, while for the same name the payload wins.
  const pickField = (keys: readonly string[]) => firstText(...keys.flatMap((key) => [payload[key], param(key)]));
  return Object.fromEntries(Object.entries(prefillKeys).map(([field, keys]) => [field, pickField(keys)])) as SitePrefill;
}

/**
 * Must stay below prefillKeys, which is read as soon as this line runs.
 */
export const emptyPrefill = readPrefill({});

/** A place of a stored profile has one name, which stands for both languages. */
export function toSiteForm(prefill: SitePrefill): SiteForm {
  const { name, email, capacity, pvCapacity, timezone, street1, street2, postCode } = prefill;
  const { countryId, countryCode, countryName, provinceCode, provinceName, cityName, geonameId } = prefill;
  // A place exists as soon as one of its parts is known. A missing or unreadable id becomes 0,
  // which cityIdOf later sends as an empty text. With only country 'AU' given, that text is both
  // code and name.
  return {
    ...{ name, email, capacity, pvCapacity, timezone, street1, street2, postCode },
    country:
      countryId || countryCode || countryName ? { id: Number(countryId) || 0, countryCode, countryNameCn: countryName, countryNameEn: countryName } : null,
    state: provinceCode || provinceName ? { admin1Code: provinceCode, admin1NameCn: provinceName, admin1NameEn: provinceName } : null,
    city: cityName || geonameId ? { geonameId: Number(geonameId) || 0, cityNameCn: cityName, cityNameEn: cityName } : null,
  };
}

/** A number of 0 or more; null for anything else. */
function parseNonNegativeNumber(text: string): number | null {
  // The pattern takes '5', '5.', '.5' and '+5', and refuses '-1', '9,9', '1e3' and 'Infinity'.
  // Number alone would accept some of these and read an empty text as 0.
  const number = /^[+]?(\d+\.?\d*|\.\d+)$/.test(text.trim()) ? Number(text) : NaN;
  // A very long row of digits passes the pattern but overflows to Infinity, and is refused here.
  return Number.isFinite(number) ? number : null;
}

/** The stored profile of a site, under the names that the service uses, with the rest as it was known before. */
export function readSiteDetail(detail: Loose, known: SitePrefill): SitePrefill {
  // The country may come as a record or as plain text; for text this stays empty and the text
  // itself serves as the name below.
  const country = isRecord(detail.country) ? detail.country : {};
  // Besides the id, only name, countryId and timezone fall back to what was known. Any other field
  // that the detail lacks comes out empty. Within a field the first name with a text wins, so a
  // new alias belongs where its priority is.
  return {
    containerId: known.containerId,
    name: firstText(detail.plantName, detail.familyName, detail.containerName, known.name),
    email: firstText(detail.email, detail.mail),
    capacity: firstText(detail.capacity, detail.batteryCapacity, detail.esCapacity, detail.storageCapacity),
    pvCapacity: firstText(detail.pvCapacity, detail.pvPower, detail.pvInstalledPower, detail.photovoltaicCapacity),
    countryId: firstText(country.id, detail.countryId, known.countryId),
    countryCode: firstText(detail.countryCode, country.countryCode),
    countryName: firstText(detail.countryName, detail.country, country.countryNameEn, country.countryNameCn),
    timezone: firstText(detail.timezone, detail.timeZone, known.timezone),
    provinceCode: firstText(detail.provinceOrStateId, detail.provinceCode, detail.admin1Code),
    provinceName: firstText(detail.provinceName, detail.provinceOrState),
    cityName: firstText(detail.cityName, detail.city),
    geonameId: firstText(detail.geonameId, detail.cityId),
    street1: firstText(detail.streetAddress, detail.street1),
    street2: firstText(detail.streetAddressTwo, detail.detailAddress, detail.streetAddress1, detail.street2),
    postCode: firstText(detail.postalCode, detail.postCode, detail.postcode),
  };
}

/** The name of a country, state or city in the language of the interface, else in the other one. */
export function getDisplayName(place: (Country & GeoState & GeoCity) | null, language: string): string {
  // A place is a country, a state or a city, so one of the three names at most is expected to be
  // there.
  const chinese = firstText(place?.countryNameCn, place?.admin1NameCn, place?.cityNameCn);
  const english = firstText(place?.countryNameEn, place?.admin1NameEn, place?.cityNameEn);
  return chooseName(language, chinese, english);
}

/**
 * An id of 0 means that none was known, and is sent as an empty text.
 */
const cityIdOf = (city: GeoCity | null) => (Number(city?.geonameId) ? String(city!.geonameId) : '');

export function toSiteRequest(form: SiteForm, siteId: string, language: string): SiteFormRequest {
  // A capacity that cannot be read is sent as 0, so the form has to pass getSaveError first.
  // Country and state fall back to their codes when they have no name; a city has no such code.
  return {
    containerId: siteId.trim(),
    email: form.email.trim(),
    plantName: form.name.trim(),
    country: getDisplayName(form.country, language) || firstText(form.country?.countryCode),
    provinceOrState: getDisplayName(form.state, language) || firstText(form.state?.admin1Code),
    provinceOrStateId: firstText(form.state?.admin1Code),
    city: getDisplayName(form.city, language),
    cityId: cityIdOf(form.city),
    streetAddress: form.street1.trim(),
    streetAddressTwo: form.street2.trim(),
    postalCode: form.postCode.trim(),
    capacity: parseNonNegativeNumber(form.capacity) ?? 0,
    pvCapacity: parseNonNegativeNumber(form.pvCapacity) ?? 0,
    timezone: form.timezone.trim(),
  };
}

/** Whether there is anything to save: capacities count as they are written, the rest as it is sent. */
export function isChanged(form: SiteForm, before: SiteForm): boolean {
  // The site id and the language are fixed, because they must not make a difference between the
  // two forms. The capacities are added as text, since '' and '0' both become 0 in the request,
  // and the country code, since the request carries it only when the name is missing.
  const fingerprint = (one: SiteForm) =>
    JSON.stringify([toSiteRequest(one, '', 'en'), one.capacity.trim(), one.pvCapacity.trim(), firstText(one.country?.countryCode)]);
  return fingerprint(form) !== fingerprint(before);
}

/**
 * Asks for one @ and a dot somewhere after it, with text on each side: owner@example is refused.
 */
const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

export function getEmailError(email: string, t: TFunction): string | null {
  if (!email.trim()) return `${t('user.email')} ${t('common.pleaseFillIn')}`;
  return EMAIL.test(email.trim()) ? null : t('validation.emailInvalid');
}

/**
 * An empty field and an unreadable one get different messages; 0 is a valid number, hence the
 * comparison with null.
 */
function getNumberError(text: string, missing: string, invalid: string): string | null {
  if (!text.trim()) return missing;
  return parseNonNegativeNumber(text) === null ? invalid : null;
}

/** The first reason why the form cannot be saved. */
export function getSaveError(form: SiteForm, t: TFunction): string | null {
  const missing = (label: string) => `${t(label)} ${t('common.pleaseFillIn')}`;
  const name = form.name.trim();
  // A check that passes gives false or null, and the chain moves on to the next. The order is
  // therefore the order in which errors are shown, and the closing null replaces the false of the
  // last check.
  return (
    (!name && missing('sites.name')) ||
    (name.length > MAX_NAME_LENGTH && t('validation.nameMaxLength', { max: MAX_NAME_LENGTH })) ||
    getEmailError(form.email, t) ||
    getNumberError(form.capacity, t('home.fillBatteryCapacity'), t('home.batteryCapacityInvalid')) ||
    getNumberError(form.pvCapacity, t('home.fillPvCapacity'), t('home.pvCapacityInvalid')) ||
    (!form.timezone.trim() && t('sites.selectTimezone')) ||
    (!form.country && t('sites.selectCountry')) ||
    (!form.state && t('sites.selectState')) ||
    (!form.city && t('sites.selectCity')) ||
    (!form.street1.trim() && missing('sites.street1')) ||
    (!form.postCode.trim() && missing('sites.postCode')) ||
    null
  );
}

/**
 * The specific names come first, the plain id last.
 */
const idKeys = ['containerId', 'homeId', 'siteId', 'id'];

/** The id of a new site, wherever the service puts it; empty when it tells none. */
export function pickContainerIdFromCreateResp(answer: unknown): string {
  const idsOf = (value: unknown) => (isRecord(value) ? idKeys.map((key) => value[key]) : []);
  const { data, result } = isRecord(answer) ? answer : {};
  const inner = isRecord(result) ? result.data : undefined;
  // The order is the priority: ids within data, data itself, ids beside it, then the same under
  // result. For { data: { name: 'x' }, siteId: 8 } the data has no id, so 8 is found.
  const candidates = [...idsOf(data), data, ...idsOf(answer), ...idsOf(inner), inner, ...idsOf(result)];
  // Records and booleans are dropped before the choice, so data: true yields an empty text and not
  // an id.
  return firstText(...candidates.filter((value) => typeof value === 'string' || typeof value === 'number'));
}
