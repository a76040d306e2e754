import { useTranslation } from 'react-i18next';
import { useAction } from '@/hooks/useAction';
import { ServiceRefusal } from '@/services/answers';
import { showAlert } from '@/stores/events';

type Options<Input extends unknown[], Result> = {
  /** Said after success; a text key. */
  success?: string;
  /** Said when the service refuses without words of its own; a text key. */
  refusal: string;
  failureTitle?: 'common.error' | 'common.tips';
  onDone?: (result: Result, ...input: Input) => void;
};

/** Changes how a site's inverter works, and says how it went. */
export function useStrategyAction<Input extends unknown[], Result>(
  siteId: string,
  work: (...input: Input) => Promise<Result>,
  { success, refusal, failureTitle = 'common.error', onDone }: Options<Input, Result>,
) {
  const { t } = useTranslation();
  return useAction(work, {
    of: siteId,
    idOf: (...input) => JSON.stringify(input),
    onDone: (result, ...input) => {
      onDone?.(result, ...input);
      if (success) showAlert(t('common.tips'), t(success));
    },
    // Read on another page, it has to say what it is about.
    failureText: `${t('home.currentStrategy')}: ${t(refusal)}`,
    onFailure: (_text, error) => showAlert(t(failureTitle), error instanceof ServiceRefusal ? error.message || t(refusal) : t('vendors.networkErrorRetry')),
  });
}
