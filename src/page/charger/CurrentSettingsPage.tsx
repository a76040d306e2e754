/*
 * Lets the user set the charger's highest current and save it. The query supplies the stored
 * current and its bounds, the form holds what the user has moved the slider to, and saving sends
 * the form's value. After a successful save the form is reset, so the page shows the stored value
 * again.
 */
import { useTranslation } from 'react-i18next';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { LoadState } from '@/components/ui/LoadState';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { useAction } from '@/hooks/useAction';
import { useForm } from '@/hooks/useForm';
import { useTextParams } from '@/hooks/useTextParams';
import { toText } from '@/lib/text';
import { limitChargingCurrent, useChargingCurrent } from '@/queries/charger';
import { useReadHere } from '@/queries/useReadHere';
import { showToast } from '@/stores/toast';
import { CurrentLimit } from './CurrentLimit';

/** The most that the charger takes. */
export function CurrentSettingsPage() {
  const { t } = useTranslation();
  const say = (key: string) => t(`device-v2.chargingPileCurrentSettings.${key}`);
  const params = useTextParams<'deviceId' | 'homeId'>();
  const charger = { deviceId: toText(params.deviceId), siteId: toText(params.homeId) };
  const limits = useReadHere(useChargingCurrent(charger));
  // The stored current is undefined until the query has data.
  const { values, change, reset } = useForm({ of: charger.deviceId, stored: { current: limits.data?.current } });
  // Both bounds count as well as the value, since without them the slider cannot be used.
  // Comparing with undefined lets a current of 0 pass.
  const isReady = [values.current, limits.data?.minCurrent, limits.data?.maxCurrent].every((value) => value !== undefined);

  // The current is an argument, so onDone receives exactly the value that was sent.
  const save = useAction((current: number) => limitChargingCurrent(charger, current), {
    of: charger.deviceId,
    // With 16 saved and 20 now in the form, the two differ and the newer choice of 20 is kept.
    onDone: (_result, current) => {
      // From here on the page follows the charger again.
      if (values.current === current) reset();
      showToast(say('setSuccess'), { type: 'success', duration: 1600 });
    },
    failureText: `${t('device-v2.chargingPileFeatures.currentSettings.title')}: ${t('common.operationFailed')}`,
  });
  // Outside a running save the button is disabled until isReady holds, which is what the non-null
  // mark on values.current relies on. During a save it shows busy instead of disabled.
  return (
    <Screen
      title={t('device-v2.chargingPileFeatures.currentSettings.title')}
      footer={<Button label={t('common.save')} busy={save.isBusy} disabled={!save.isBusy && !isReady} onPress={() => void save.run(values.current!)} />}
    >
      <LoadState of={limits} failureText={t('common.operationFailed')}>
        <LoadFailedNotice of={limits} />
        <Card style={{ gap: 12 }}>
          <Text role="heading" aria-level={2} strong>
            {say('slowChargingLimit')}
          </Text>
          <Text kind="label" tone="secondary">
            {say('slowChargingDescription')}
          </Text>
          <CurrentLimit label={say('slowChargingLimit')} limits={limits.data} value={values.current} onChange={(current) => change({ current })} />
        </Card>
      </LoadState>
    </Screen>
  );
}
