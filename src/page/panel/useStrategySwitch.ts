import { useTranslation } from 'react-i18next';
import { useAction } from '@/hooks/useAction';
import { wait } from '@/lib/wait';
import { getStrategyId, isRunning, type PanelStrategy } from '@/models/panel/panel';
import { panelKey, type PanelId } from '@/queries/panel';
import { isDeliberate, ServiceRefusal } from '@/services/answers';
import { panelResponseData, switchPanelStrategy } from '@/services/api/smartPanel';
import { queryClient } from '@/stores/queryClient';
import { showToast } from '@/stores/toast';

/** When the panel is asked, after the command, whether it has followed. */
const READ_BACKS_MS = [1000, 2000, 3000];

/** Sends another strategy to the panel while it is online; which one runs is told by the panel alone. */
export function useStrategySwitch(request: PanelId, isOnline: boolean) {
  const { t } = useTranslation();
  const key = panelKey(request);
  const readBack = () => queryClient.invalidateQueries({ queryKey: [...key, 'strategies'] });
  const isFollowed = (id: number) =>
    queryClient
      .getQueriesData<PanelStrategy[]>({ queryKey: [...key, 'strategies'] })
      .some(([, list]) => list?.some((one) => isRunning(one) && getStrategyId(one) === id));

  /** Whether the panel runs the strategy soon after it was sent. */
  async function follow(id: number) {
    const sentAt = Date.now();
    for (const after of READ_BACKS_MS) {
      await wait(sentAt + after - Date.now());
      await readBack();
      if (isFollowed(id)) return true;
    }
    return false;
  }

  const saySent = () => showToast(t('device-v2.command.success'), { type: 'success', duration: 1600 });

  return useAction(
    /** True when the panel alone has told that the command arrived. */
    async (strategyId: number): Promise<boolean> => {
      // The panel may have gone, or followed already, while the question stood.
      if (!isOnline) throw new ServiceRefusal(t('device-v2.smartPanel.status.offline'));
      if (isFollowed(strategyId)) return false;
      try {
        panelResponseData(await switchPanelStrategy({ ...request, strategyId }));
      } catch (error) {
        // Perhaps only the answer was lost: then the panel tells.
        if (isDeliberate(error) || !(await follow(strategyId))) throw error;
        return true;
      }
      saySent();
      await follow(strategyId);
      return false;
    },
    {
      of: request.deviceId,
      changes: [key],
      onDone: (wasUnanswered) => wasUnanswered && saySent(),
      failureText: 'common.pleaseRetry',
      onFailure(reason) {
        showToast(`${t('device-v2.command.failed')}：${reason}`, { type: 'error', duration: 1800 });
        void readBack();
      },
    },
  );
}
