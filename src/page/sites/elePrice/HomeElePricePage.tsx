import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Button } from '@/components/ui/Button';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { OptionSheet } from '@/components/ui/OptionSheet';
import { Screen } from '@/components/ui/Screen';
import { SelectField } from '@/components/ui/SelectField';
import { Text } from '@/components/ui/Text';
import { TextField } from '@/components/ui/TextField';
import { useLeavePage } from '@/hooks/useLeavePage';
import { getRouteSiteId } from '@/lib/routeParams';
import { withDecimalPoint } from '@/lib/text';
import { getFailureText, requireAccepted } from '@/services/answers';
import { setHomeElePrice } from '@/services/api/home';
import { showAlert } from '@/stores/events';
import { showToast } from '@/stores/toast';
import { buildElePricePayload, validationMessage } from './elePriceModel';
import { useElePriceForm } from './useElePriceForm';

/** What a unit of electricity costs, and what one earns that is sold. */
export function HomeElePricePage() {
  const { t } = useTranslation();
  const leavePage = useLeavePage();
  const homeId = getRouteSiteId(useLocalSearchParams());
  const { form, change, currencies, isLoading, hasFailed, reload } = useElePriceForm(homeId);
  const [isSheetOpen, setSheetOpen] = useState(false);
  const [isSaving, setSaving] = useState(false);

  async function onSave() {
    const checked = buildElePricePayload({ ...form, homeId });
    if (!checked.ok) {
      showToast(t(validationMessage(checked.error)), { type: 'warning', duration: 2000 });
      return;
    }
    setSaving(true);
    try {
      requireAccepted(await setHomeElePrice(checked.payload));
      showAlert(t('common.saveSuccess'), '', leavePage);
    } catch (error) {
      showToast(getFailureText(error, t('common.operationFailed')), { type: 'error', duration: 2000 });
    } finally {
      setSaving(false);
    }
  }

  const price = (name: 'buyPrice' | 'sellPrice', label: string) => (
    <TextField
      required
      label={t(label)}
      value={form[name]}
      onChangeText={(text) => change({ [name]: withDecimalPoint(text) })}
      placeholder="0.00"
      keyboardType="decimal-pad"
      note={t('home.elePriceRange')}
      right={
        form.currencyCode ? (
          <Text kind="label" tone="secondary" paddingHorizontal={10}>
            {form.currencyCode}
          </Text>
        ) : null
      }
    />
  );

  return (
    <Screen
      title={t('home.elePriceEdit')}
      footer={<Button label={t(isLoading ? 'common.loading' : 'common.save')} busy={isLoading || isSaving} onPress={() => void onSave()} />}
    >
      {hasFailed && <LoadFailedNotice onRetry={reload} />}
      <SelectField required label={t('home.elePriceCurrency')} value={form.currencyCode} placeholder="--" onPress={() => setSheetOpen(true)} />
      {price('buyPrice', 'home.elePriceBuy')}
      {price('sellPrice', 'home.elePriceSell')}
      <OptionSheet
        open={isSheetOpen}
        onClose={() => setSheetOpen(false)}
        title={t('home.elePriceCurrency')}
        options={currencies.map((code) => ({ value: code, label: code }))}
        selected={form.currencyCode}
        onSelect={(currencyCode) => change({ currencyCode })}
        cancelLabel={t('common.cancel')}
      />
    </Screen>
  );
}
