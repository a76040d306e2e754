import { useTranslation } from 'react-i18next';
import { useAction } from '@/hooks/useAction';
import { awaitStrategy, sendStrategy, type PanelId } from '@/queries/panel';
import { showToast } from '@/stores/toast';

/** Sends another strategy to the panel, and is busy until the panel runs it, for three seconds at most. */
export function useStrategySwitch(panel: PanelId) {
  const { t } = useTranslation();
  return useAction(
    async (strategyId: number) => {
      await sendStrategy(panel, strategyId);
      showToast(t('device-v2.command.success'), { type: 'success', duration: 1600 });
      await awaitStrategy(panel, strategyId);
    },
    { of: panel.deviceId, onFailure: (text) => showToast(text, { type: 'error', duration: 1800 }) },
  );
}
