import { useTranslation } from 'react-i18next';
import { readRecords } from '@/lib/read';
import { toText } from '@/lib/text';
import { setSavedStrategy } from '@/queries/strategies';
import { requireAccepted, ServiceRefusal } from '@/services/answers';
import { getModeDefaultParamV2, resetModeDefaultParamV2, type StrategyParam } from '@/services/api/strategy';
import { useStrategyAction } from './useStrategyAction';

export type ModeDefaults = { modeCode: string; modeName: string; params: StrategyParam[] };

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

  async function readDefaults(): Promise<ModeDefaults> {
    const defaults = requireAccepted(await getModeDefaultParamV2({ homeId: siteId, strategyMode, type }));
    if (!defaults) throw new ServiceRefusal();
    // An answer that names no mode is about the one that was asked for.
    return {
      modeCode: toText(defaults.strategyMode) || strategyMode,
      modeName: toText(defaults.strategyModeName),
      params: readRecords(defaults.params) as StrategyParam[],
    };
  }

  const show = useStrategyAction(siteId, readDefaults, {
    success: 'vendors.operationSuccess',
    refusal: 'vendors.operationFailed',
    onDone: onDefaults,
  });
  const restore = useStrategyAction(
    siteId,
    async () => {
      if (!requireAccepted(await resetModeDefaultParamV2({ homeId: siteId, strategyMode, type }))) throw new ServiceRefusal();
      // The page of a running mode reads it anew by itself.
      if (type !== 0) return null;
      const defaults = await readDefaults().catch((error: unknown) => {
        // The defaults are restored: only showing them has failed.
        throw error instanceof ServiceRefusal ? new ServiceRefusal(error.message || t('vendors.operationFailed')) : error;
      });
      setSavedStrategy(siteId, strategyMode, { paramList: defaults.params });
      return defaults;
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
