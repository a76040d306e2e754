/*
 * Offers the two actions on a mode's defaults, showing them and restoring them. While one runs,
 * the other is disabled, so they can't be started side by side from here; the caller's flag
 * disables both.
 */
import { useTranslation } from 'react-i18next';
import { Button } from '@/components/ui/Button';
import type { useModeDefaults } from './useModeDefaults';

type Props = { defaults: ReturnType<typeof useModeDefaults>; disabled: boolean };

export function DefaultsButtons({ defaults: { show, restore }, disabled }: Props) {
  const { t } = useTranslation();
  return (
    <>
      <Button kind="outline" label={t('vendors.setAsDefault')} busy={show.isBusy} disabled={disabled || restore.isBusy} onPress={() => void show.run()} />
      <Button
        kind="secondary"
        label={t('vendors.restoreDefault')}
        busy={restore.isBusy}
        disabled={disabled || show.isBusy}
        onPress={() => void restore.run()}
      />
    </>
  );
}
