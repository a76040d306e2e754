/*
 * Shows one row that turns a stored schedule on or off. Touching the toggle only opens a question;
 * its confirm callback starts the request, and until then the row keeps showing the isOn it was
 * given.
 */
import { useTranslation } from 'react-i18next';
import { ListRow } from '@/components/ui/ListRow';
import { Section } from '@/components/ui/Section';
import { switchSchedule } from '@/queries/strategies';
import { showConfirm } from '@/stores/events';
import { useStrategyAction } from '../useStrategyAction';

type Props = { siteId: string; strategyMode: string; isOn: boolean | undefined };

/** Switches the stored schedule on or off at once, after a question. It moves only when the service has accepted. */
export function ScheduleSwitch({ siteId, strategyMode, isOn }: Props) {
  const { t } = useTranslation();
  // No success text is passed, so an accepted switch raises no alert, while a failure does.
  const switching = useStrategyAction(siteId, (isWanted: boolean) => switchSchedule(siteId, strategyMode, isWanted), {
    refusal: 'vendors.saveFailed',
    failureTitle: 'common.tips',
  });
  const ask = (isWanted: boolean) => {
    const question = t(isWanted ? 'vendors.confirmEnableWeeklySchedule' : 'vendors.confirmDisableWeeklySchedule');
    showConfirm(t('common.tips'), question, () => void switching.run(isWanted), undefined, t('common.confirm'), t('common.cancel'));
  };
  const title = t('vendors.enableDisable');
  // While isOn is undefined the row shows "--" without a toggle, so an unknown state can't be
  // switched.
  return (
    <Section>
      {isOn === undefined ? (
        <ListRow title={title} value="--" />
      ) : (
        <ListRow title={title} toggle={{ value: isOn, onChange: ask }} disabled={switching.isBusy || !strategyMode} />
      )}
    </Section>
  );
}
