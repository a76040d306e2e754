/*
 * Gives a function that runs `proceed` at once when the timing is free, and otherwise shows a
 * dialog that is handed `proceed` for its confirm button. A clash with another rule is named
 * first; a rule that only runs into itself gets its own text.
 */
import { useTranslation } from 'react-i18next';
import type { Zone } from '@/lib/siteTime';
import { getChargingRuleId, getScheduleTimeLabel, toChargingSchedule, type ChargingScheduleRule } from '@/models/charger/schedules';
import { getScheduledNowParts } from '@/models/charger/scheduleTimes';
import { showConfirm } from '@/stores/events';
import { findOverlappingRule, overlapsItself, type ScheduleTiming } from './scheduleOverlap';

/** Before a rule takes effect, says which one charges at the same time already. */
export function useOverlapQuestion(rules: readonly ChargingScheduleRule[], zone: Zone) {
  const { t } = useTranslation();
  const say = (key: string, values: Record<string, string> = {}) => t(`device-v2.chargingPileSchedules.${key}`, values);

  return (timing: ScheduleTiming, ownId: string, proceed: () => void) => {
    // When a saved rule is edited, its stored form is still in the list and would clash with the
    // new timing.
    const others = rules.filter((rule) => getChargingRuleId(rule) !== ownId);
    const other = findOverlappingRule(timing, others, getScheduledNowParts(zone));
    if (!other && !overlapsItself(timing)) return proceed();
    const item = other && toChargingSchedule(other);
    const text = item ? say('overlapsRule', { rule: `${item.weekday}, ${getScheduleTimeLabel(item, t)}` }) : say('overlapsItself');
    showConfirm(say('overlapTitle'), text, proceed, undefined, t('common.confirm'), t('common.cancel'), { dismissible: true });
  };
}
