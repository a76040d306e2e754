import { queryOptions } from '@tanstack/react-query';
import type { ApiEnvelope } from '@/services/request';
import { requireSuccess } from '@/services/answers';
import { searchCountry, searchGeoCity, searchGeoState } from '@/services/api/geography';
import { listTimeZoneByCountry } from '@/services/api/site';

/** Each list is kept under what it belongs to, so a late answer never shows under another choice. */
const listQuery = <T>(kind: string, parent: string | number, load: () => Promise<ApiEnvelope<T[]>>) =>
  queryOptions({
    queryKey: ['geography', kind, parent],
    queryFn: async () => {
      const list = requireSuccess(await load());
      return Array.isArray(list) ? list.filter(Boolean) : [];
    },
    enabled: parent !== '' && parent !== 0,
    staleTime: ({ state }) => (state.data?.length ? Infinity : 0),
  });

export const countriesQuery = listQuery('countries', 'all', () => searchCountry(''));

export const statesQuery = (countryCode: string) => listQuery('states', countryCode, () => searchGeoState({ adminName: '', countryCode }));

export const citiesQuery = (admin1Code: string) => listQuery('cities', admin1Code, () => searchGeoCity({ cityName: '', admin1Code }));

/** The service knows the zones by the country's number, not by its code. */
export const timeZonesQuery = (countryId: number) =>
  listQuery('timeZones', countryId, async () => {
    const answer = await listTimeZoneByCountry(countryId);
    return { ...answer, data: Array.isArray(answer.data) ? answer.data.map(String).filter(Boolean) : [] };
  });
