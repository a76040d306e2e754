/*
 * Lets the user choose the temperature unit and the currency. A tap on a row opens its sheet, and
 * the choice goes to editProfile as a change of a single field. The rows read their values from
 * the signed-in user and not from a local copy, so a failed save has nothing to undo here.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ListRow } from '@/components/ui/ListRow';
import { OptionSheet } from '@/components/ui/OptionSheet';
import { Screen } from '@/components/ui/Screen';
import { Section } from '@/components/ui/Section';
import { useAction } from '@/hooks/useAction';
import { useEncryption } from '@/hooks/useEncryption';
import { editProfile } from '@/queries/account';
import { MissingKeys } from '@/services/serviceKey';
import { showToast } from '@/stores/toast';
import { useUser } from '@/stores/useUser';

const CELSIUS = '℃';
const FAHRENHEIT = '℉';

/**
 * The names are also the profile fields that are sent: save('currency', 'AUD') sends { currency:
 * 'AUD' }.
 */
type Unit = 'temperature' | 'currency';

/** The units that figures and prices are shown in; each choice is saved at once. */
export function SystemUnitsPage() {
  const { t } = useTranslation();
  const { user } = useUser();
  const getEncryption = useEncryption();
  // One value for both sheets, so they can't be open together.
  const [openSheet, setOpenSheet] = useState<Unit | null>(null);
  // Isn't cleared after a save, so it means something only together with isBusy.
  const [saved, setSaved] = useState<Unit | null>(null);

  // Anything but the exact Fahrenheit sign reads as Celsius, including a user without a stored
  // unit.
  const temperature = user.temperature === FAHRENHEIT ? FAHRENHEIT : CELSIUS;
  // Likewise, anything but AUD reads as CNY.
  const currency = user.currency === 'AUD' ? 'AUD' : 'CNY';

  // One action serves both units, so a running save locks both rows and two changes can't be
  // started from here at once.
  const { run: send, isBusy } = useAction((unit: Unit, value: string) => editProfile(getEncryption, { [unit]: value }), {
    failureText: `${t('settings.systemUnits')}: ${t('forgot.failureTitle')}`,
    onDone: () => showToast(t('common.editSuccess'), { type: 'success', duration: 2000 }),
    // Missing keys get a message of their own; other failures show the text that useAction passes
    // in.
    onFailure: (text, error) => showToast(error instanceof MissingKeys ? t('editEmail.failureTitle') : text, { type: 'error', duration: 2000 }),
  });
  function save(unit: Unit, value: string) {
    // Tells which row shows the loading text: while a currency save runs, the temperature row is
    // locked but keeps its value.
    setSaved(unit);
    void send(unit, value);
  }

  return (
    <Screen title={t('settings.systemUnits')}>
      <Section>
        <ListRow
          icon="thermometer"
          title={t('settings.temperature')}
          value={isBusy && saved === 'temperature' ? t('common.loading') : t(temperature === CELSIUS ? 'units.celsius' : 'units.fahrenheit')}
          onPress={() => setOpenSheet('temperature')}
          disabled={isBusy}
        />
        <ListRow
          icon="currency-usd"
          title={t('settings.currency')}
          value={isBusy && saved === 'currency' ? t('common.loading') : currency}
          onPress={() => setOpenSheet('currency')}
          disabled={isBusy}
        />
      </Section>
      <OptionSheet
        open={openSheet === 'temperature'}
        onClose={() => setOpenSheet(null)}
        title={t('settings.temperature')}
        options={[
          { value: CELSIUS, label: t('units.celsius') },
          { value: FAHRENHEIT, label: t('units.fahrenheit') },
        ]}
        selected={temperature}
        onSelect={(value) => save('temperature', value)}
        cancelLabel={t('common.cancel')}
      />
      <OptionSheet
        open={openSheet === 'currency'}
        onClose={() => setOpenSheet(null)}
        title={t('settings.currency')}
        options={[
          { value: 'CNY', label: t('currency.cny') },
          { value: 'AUD', label: t('currency.aud') },
        ]}
        selected={currency}
        onSelect={(value) => save('currency', value)}
        cancelLabel={t('common.cancel')}
      />
    </Screen>
  );
}
