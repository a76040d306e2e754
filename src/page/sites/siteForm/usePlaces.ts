import { useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Keyboard } from 'react-native';
import { firstText } from '@/lib/read';
import { getFailureText } from '@/services/answers';
import { showAlert } from '@/stores/events';
import { showToast } from '@/stores/toast';
import { useCities, useCountries, useStates, useTimeZones } from '@/queries/geography';
import type { SiteForm } from '@/models/sites/siteForm';

type Place = 'country' | 'state' | 'city' | 'timezone';

/** The lists behind the form's choices, each loaded as soon as the choice above it is known. */
export function usePlaces({ country, state }: SiteForm) {
  const { t } = useTranslation();
  const [openList, setOpenList] = useState<Place | null>(null);
  const [loadingList, setLoadingList] = useState<Place | null>(null);
  /** The list that was asked for last, until it is closed. */
  const wanted = useRef<Place>(null);

  const allCountries = useCountries();
  const countries = allCountries.data ?? [];
  // A stored profile may know its country by code or name only.
  const names = [country?.countryCode, country?.countryNameEn, country?.countryNameCn].filter(Boolean);
  const listed = countries.find((one) => [one.countryCode, one.countryNameEn, one.countryNameCn].some((name) => name && names.includes(name)));
  const countryCode = firstText(country?.countryCode, listed?.countryCode);
  const countryId = Number(country?.id) || Number(listed?.id) || 0;
  const stateCode = firstText(state?.admin1Code);

  const answers = { country: allCountries, state: useStates(countryCode), city: useCities(stateCode), timezone: useTimeZones(countryId) };

  async function open(place: Place) {
    Keyboard.dismiss();
    const parent = { country: true, state: country, city: state, timezone: country }[place];
    if (!parent) {
      showAlert(t('common.selectRegionFirst'));
      return;
    }
    const { data, refresh } = answers[place];
    wanted.current = place;
    setLoadingList(place);
    // An empty list may have been filled since.
    const error = data?.length ? null : await refresh();
    if (wanted.current !== place) return;
    setLoadingList(null);
    if (error) showToast(getFailureText(error, t('common.loadFailed')), { type: 'error', duration: 2000 });
    else setOpenList(place);
  }

  return {
    lists: { country: countries, state: answers.state.data ?? [], city: answers.city.data ?? [], timezone: answers.timezone.data ?? [] },
    open,
    openList,
    loadingList,
    close() {
      wanted.current = null;
      setLoadingList(null);
      setOpenList(null);
    },
    /** The country as the list knows it, with its names and number. */
    country: country && !Number(country.id) && listed ? listed : country,
  };
}
