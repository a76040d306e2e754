import { useQuery, useQueryClient, type FetchQueryOptions } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Keyboard } from 'react-native';
import { firstText } from '@/lib/read';
import { getFailureText } from '@/services/answers';
import { showAlert } from '@/stores/events';
import { showToast } from '@/stores/toast';
import { citiesQuery, countriesQuery, statesQuery, timeZonesQuery } from '@/queries/geography';
import type { SiteForm } from '@/models/sites/siteForm';

export type Place = 'country' | 'state' | 'city' | 'timezone';

/** The lists behind the form's choices, each loaded as soon as the choice above it is known. */
export function usePlaces({ country, state }: SiteForm) {
  const { t } = useTranslation();
  const client = useQueryClient();
  const [openList, setOpenList] = useState<Place | null>(null);
  const [loadingList, setLoadingList] = useState<Place | null>(null);

  const countries = useQuery(countriesQuery).data ?? [];
  // A stored profile may know its country by code or name only.
  const names = [country?.countryCode, country?.countryNameEn, country?.countryNameCn].filter(Boolean);
  const listed = countries.find((one) => [one.countryCode, one.countryNameEn, one.countryNameCn].some((name) => name && names.includes(name)));
  const countryCode = firstText(country?.countryCode, listed?.countryCode);
  const countryId = Number(country?.id) || Number(listed?.id) || 0;
  const stateCode = firstText(state?.admin1Code);

  const queries = {
    country: countriesQuery,
    state: statesQuery(countryCode),
    city: citiesQuery(stateCode),
    timezone: timeZonesQuery(countryId),
  };
  const lists = {
    country: countries,
    state: useQuery(queries.state).data ?? [],
    city: useQuery(queries.city).data ?? [],
    timezone: useQuery(queries.timezone).data ?? [],
  };

  async function open(place: Place) {
    Keyboard.dismiss();
    const parent = { country: true, state: country, city: state, timezone: country }[place];
    if (!parent) {
      showAlert(t('common.selectRegionFirst'));
      return;
    }
    setLoadingList(place);
    try {
      await client.fetchQuery(queries[place] as FetchQueryOptions);
      setOpenList(place);
    } catch (error) {
      showToast(getFailureText(error, t('common.loadFailed')), { type: 'error', duration: 2000 });
    } finally {
      setLoadingList(null);
    }
  }

  return {
    lists,
    open,
    openList,
    loadingList,
    close: () => setOpenList(null),
    /** The country as the list knows it, with its names and number. */
    country: country && !Number(country.id) && listed ? listed : country,
  };
}
