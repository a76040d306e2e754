/*
 * Follows the site form through its life: filled from a link or a stored profile, compared for
 * changes, checked, turned into a request, and given the id of the new site. The translation stub
 * returns its key, so errors appear as keys. One complete form serves as the base that the saving
 * tests alter field by field.
 */
import type { TFunction } from 'i18next';
import { describe, expect, it } from 'vitest';
import {
  emptyPrefill,
  getSaveError,
  isChanged,
  pickContainerIdFromCreateResp,
  readPrefill,
  readSiteDetail,
  toSiteForm,
  toSiteRequest,
  type SiteForm,
} from './siteForm';

const t = ((key: string) => key) as TFunction;

/**
 * Spaces around the name and capacity, a capacity of 0 and a city without a Chinese name are there
 * on purpose: this form must still pass.
 */
const complete: SiteForm = {
  name: ' Harbour House ',
  email: 'owner@example.com',
  capacity: ' 5 ',
  pvCapacity: '0',
  country: { id: 36, countryCode: 'AU', countryNameEn: 'Australia', countryNameCn: '澳大利亚' },
  state: { admin1Code: 'AU.02', admin1NameEn: 'New South Wales', admin1NameCn: '新南威尔士州' },
  city: { geonameId: 2147714, cityNameEn: 'Sydney', cityNameCn: '' },
  timezone: 'Australia/Sydney',
  street1: '18 Wharf Road',
  street2: '',
  postCode: '0800',
};

describe('opening the form for an existing site', () => {
  it('takes lists by their first element and the payload before the parameters', () => {
    const payload = encodeURIComponent(JSON.stringify({ name: 'From payload', country: { id: 1 }, postCode: 2041 }));
    // The blank familyName is skipped. The payload's country is a record and gives no text, so the
    // name of the country comes from the link.
    const prefill = readPrefill({ homeId: ['7', '8'], familyName: ' ', name: 'From link', country: 'Australia', data: payload });
    expect(prefill).toMatchObject({ containerId: '7', name: 'From payload', countryName: 'Australia', postCode: '2041' });
  });

  // One is broken JSON, one is a broken percent sequence that makes decoding throw, and one is a
  // list instead of a record.
  it.each(['{broken', '%E0%A4%A', '[1]'])('ignores the garbled payload %s', (data) => {
    expect(readPrefill({ id: '7', data })).toEqual({ ...emptyPrefill, containerId: '7' });
  });

  it('reads the stored profile under any of its names, and keeps what only the opener knew', () => {
    const known = readPrefill({ containerId: '7', familyName: 'Old name', countryId: '36', timezone: 'Australia/Sydney' });
    // The empty email gives way to mail, but a capacity of 0 is a value and becomes '0'. Name,
    // countryId and timezone are missing here and come from what was known.
    const profile = readSiteDetail({ email: '', mail: 'a@b.c', esCapacity: 0, country: 'Australia', detailAddress: 'Unit 2', cityId: 5 }, known);
    expect(profile).toMatchObject({
      containerId: '7',
      name: 'Old name',
      email: 'a@b.c',
      capacity: '0',
      countryId: '36',
      countryName: 'Australia',
      timezone: 'Australia/Sydney',
      street2: 'Unit 2',
      geonameId: '5',
    });
  });

  it('has changes to save only where something differs', () => {
    const stored = toSiteForm(readPrefill({ plantName: 'A', country: 'AU', city: 'Sydney', capacity: '5' }));
    expect(isChanged({ ...stored, name: 'A ' }, stored)).toBe(false);
    expect(isChanged({ ...stored, street2: 'Unit 2' }, stored)).toBe(true);
    // Both capacities would be sent as 0; only the text as written tells them apart.
    expect(isChanged({ ...stored, capacity: '' }, { ...stored, capacity: '0' })).toBe(true);
  });
});

describe('saving the form', () => {
  // Where two fields are wrong, the earlier check speaks: name before email, and timezone before
  // country.
  it.each<[Partial<SiteForm>, string | null]>([
    [{}, null],
    [{ name: 'x'.repeat(21) }, 'validation.nameMaxLength'],
    [{ name: ' ', email: '' }, 'sites.name common.pleaseFillIn'],
    [{ email: 'owner@example' }, 'validation.emailInvalid'],
    [{ capacity: '' }, 'home.fillBatteryCapacity'],
    [{ capacity: '-1' }, 'home.batteryCapacityInvalid'],
    [{ pvCapacity: '9,9' }, 'home.pvCapacityInvalid'],
    [{ pvCapacity: 'Infinity' }, 'home.pvCapacityInvalid'],
    [{ timezone: '', country: null }, 'sites.selectTimezone'],
    [{ city: null }, 'sites.selectCity'],
    [{ postCode: ' ' }, 'sites.postCode common.pleaseFillIn'],
  ])('%o: %s', (change, error) => {
    expect(getSaveError({ ...complete, ...change }, t)).toBe(error);
  });

  it('sends places by their names in the language of the interface', () => {
    // The city has only an English name, which is used although the language is Chinese.
    // Capacities go out as numbers, while the postcode stays text and keeps its leading zero.
    expect(toSiteRequest(complete, '', 'zh')).toMatchObject({
      plantName: 'Harbour House',
      country: '澳大利亚',
      provinceOrState: '新南威尔士州',
      provinceOrStateId: 'AU.02',
      city: 'Sydney',
      cityId: '2147714',
      capacity: 5,
      pvCapacity: 0,
      postalCode: '0800',
    });
  });

  // An id may be the data itself, a field in it, a field beside it or lie under result. A boolean
  // is not taken for an id.
  it.each([
    [{ code: '200', data: '123' }, '123'],
    [{ code: '200', data: { homeId: 7 } }, '7'],
    [{ code: '200', data: { name: 'x' }, siteId: 8 }, '8'],
    [{ code: '200', result: { data: 9 } }, '9'],
    [{ code: '200', data: {} }, ''],
    [{ code: '200', data: true }, ''],
  ])('finds the new id in %o', (answer, id) => {
    expect(pickContainerIdFromCreateResp(answer)).toBe(id);
  });
});
