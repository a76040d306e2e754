import { useTranslation } from 'react-i18next';
import { OptionSheet } from '@/components/ui/OptionSheet';
import type { Country, GeoCity, GeoState } from '@/services/api/geography';
import { getDisplayName, type SiteForm } from '@/models/sites/siteForm';
import type { usePlaces } from './usePlaces';

type Props = { form: SiteForm; places: ReturnType<typeof usePlaces>; onChange: (fields: Partial<SiteForm>) => void };

const codeOf = (country: Country | null) => country?.countryCode ?? '';
const stateKey = (state: GeoState | null) => state?.admin1Code ?? '';
const cityKey = (city: GeoCity | null) => String(city?.geonameId || city?.id || '');

/** The lists from which the form's places are picked. A new choice clears those that lie inside the old one. */
export function PlaceSheets({ form, places: { lists, openList, close }, onChange }: Props) {
  const { t, i18n } = useTranslation();
  const common = { onClose: close, searchPlaceholder: t('common.search'), cancelLabel: t('common.cancel') };
  const nameOf = (place: Country & GeoState & GeoCity) => getDisplayName(place, i18n.language);
  return (
    <>
      <OptionSheet
        {...common}
        open={openList === 'country'}
        title={t('sites.selectCountry')}
        options={lists.country.filter(codeOf).map((country) => ({
          value: codeOf(country),
          label: nameOf(country),
          keywords: `${country.countryNameCn} ${country.countryNameEn} ${country.countryCode}`,
        }))}
        selected={codeOf(form.country)}
        onSelect={(code) => onChange({ country: lists.country.find((one) => codeOf(one) === code)!, state: null, city: null, timezone: '' })}
      />
      <OptionSheet
        {...common}
        open={openList === 'state'}
        title={t('sites.selectState')}
        options={lists.state.filter(stateKey).map((state) => ({ value: stateKey(state), label: nameOf(state) }))}
        selected={stateKey(form.state)}
        onSelect={(code) => onChange({ state: lists.state.find((one) => stateKey(one) === code)!, city: null })}
      />
      <OptionSheet
        {...common}
        open={openList === 'city'}
        title={t('sites.selectCity')}
        options={lists.city.filter(cityKey).map((city) => ({ value: cityKey(city), label: nameOf(city) }))}
        selected={cityKey(form.city)}
        onSelect={(key) => onChange({ city: lists.city.find((one) => cityKey(one) === key)! })}
      />
      <OptionSheet
        {...common}
        open={openList === 'timezone'}
        title={t('sites.selectTimezone')}
        options={lists.timezone.map((zone) => ({ value: zone, label: zone }))}
        selected={form.timezone}
        onSelect={(timezone) => onChange({ timezone })}
      />
    </>
  );
}
