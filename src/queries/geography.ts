import type { ApiEnvelope } from '@/services/request';
import { requireSuccess } from '@/services/answers';
import { searchCountry, searchGeoCity, searchGeoState } from '@/services/api/geography';
import { listTimeZoneByCountry } from '@/services/api/site';
import { useLiveQuery } from './useLiveQuery';

/** Each list is kept under what it belongs to, so a late answer never shows under another choice. */
const useListOf = <T>(kind: string, parent: string | number, load: () => Promise<ApiEnvelope<T[]>>) =>
  useLiveQuery<T[]>({
    key: ['geography', kind, parent],
    async read() {
      const list = requireSuccess(await load());
      return Array.isArray(list) ? list.filter(Boolean) : [];
    },
    holds: 'record',
    enabled: parent !== '' && parent !== 0,
  });

export const useCountries = () => useListOf('countries', 'all', () => searchCountry(''));

export const useStates = (countryCode: string) => useListOf('states', countryCode, () => searchGeoState({ adminName: '', countryCode }));

export const useCities = (admin1Code: string) => useListOf('cities', admin1Code, () => searchGeoCity({ cityName: '', admin1Code }));

/** The service knows the zones by the country's number, not by its code. */
export const useTimeZones = (countryId: number) =>
  useListOf('timeZones', countryId, async () => {
    const answer = await listTimeZoneByCountry(countryId);
    return { ...answer, data: Array.isArray(answer.data) ? answer.data.map(String).filter(Boolean) : [] };
  });
