import { useTranslation } from 'react-i18next';
import { readModeDefaults, rereadCurrentStrategy, resetStrategy, type ModeDefaults } from '@/queries/strategies';
import { ServiceRefusal } from '@/services/answers';
import { useStrategyAction } from './useStrategyAction';

type Options = {
  siteId: string;
  type: 0 | 1;
  strategyMode: string;
  onDefaults: (defaults: ModeDefaults) => void;
  /** Follows when the service has forgotten what was set, with what it holds instead where that was read. */
  onReset: (defaults: ModeDefaults | null) => void;
};

/** Shows a mode's own parameters in the form, or has the service return to them. */
export function useModeDefaults({ siteId, type, strategyMode, onDefaults, onReset }: Options) {
  const { t } = useTranslation();
  const readDefaults = () => readModeDefaults(siteId, type, strategyMode);
  const show = useStrategyAction(siteId, readDefaults, {
    success: 'vendors.operationSuccess',
    refusal: 'vendors.operationFailed',
    onDone: onDefaults,
  });
  const restore = useStrategyAction(
    siteId,
    async () => {
      await resetStrategy(siteId, type, strategyMode);
      if (type !== 0) {
        // The page of a running mode shows what the service holds, and could save the old values until then.
        await rereadCurrentStrategy(siteId);
        return null;
      }
      return readDefaults().catch((error: unknown) => {
        // The defaults are restored: only showing them has failed.
        throw error instanceof ServiceRefusal ? new ServiceRefusal(error.message || t('vendors.operationFailed')) : error;
      });
    },
    {
      success: 'vendors.restoreDefaultSuccess',
      refusal: 'vendors.restoreDefaultFailed',
      onDone: (defaults) => {
        if (defaults) onDefaults(defaults);
        onReset(defaults);
      },
    },
  );
  return { show, restore, isBusy: show.isBusy || restore.isBusy };
}
