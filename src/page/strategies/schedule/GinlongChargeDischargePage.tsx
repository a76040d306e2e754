/*
 * Edits the charge and discharge periods of one site. Which schedule to load depends on two
 * earlier answers, the running strategy and the modes on offer: the first names the mode, the
 * second can stand in for it. Once a mode is known, the editor loads and saves the slots under it.
 */
import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { Button } from '@/components/ui/Button';
import { IconButton } from '@/components/ui/IconButton';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { LoadState } from '@/components/ui/LoadState';
import { Screen } from '@/components/ui/Screen';
import { toText } from '@/lib/text';
import { createSlot } from '@/models/strategies/slots';
import { useCurrentStrategy, useSlotModes } from '@/queries/strategies';
import { useReadHere } from '@/queries/useReadHere';
import { useSelectedSiteId } from '@/stores/site';
import { ScheduleOf } from './ScheduleOf';
import { SlotList } from './SlotList';
import { useScheduleEditor } from './useScheduleEditor';

/** When a Ginlong site charges and discharges its battery. */
export function GinlongChargeDischargePage() {
  const { t } = useTranslation();
  const siteId = useSelectedSiteId();
  // The key gives each site an editor of its own, so drafts don't outlast a switch to another
  // site.
  return (
    <ScheduleOf siteId={siteId} vendor="Ginlong" title={t('vendors.chargeDischargeTimePeriod')}>
      <Periods key={siteId} siteId={siteId} />
    </ScheduleOf>
  );
}

function Periods({ siteId }: { siteId: string }) {
  const { t } = useTranslation();
  const offers = useSlotModes(siteId);
  // Modes without a code are dropped: one of them in first place would leave the fallback mode
  // empty and give new slots no mode.
  const modes = useMemo(() => (offers.data ?? []).filter(({ code }) => code !== ''), [offers.data]);
  const current = useCurrentStrategy(siteId);
  // The state of this read holds the mode back at '' while it loads. Falling back to the first
  // mode any earlier could load one schedule and then switch to another once the answer comes.
  const running = useReadHere(current);
  // The first mode on offer stands in only where the running strategy names none, or can't be read.
  const strategyMode = running.state === 'loading' ? '' : toText(current.data?.strategyMode) || (modes[0]?.code ?? '');
  // Also gets the running strategy's name, which may still be undefined while that is being read.
  const editor = useScheduleEditor({ siteId, vendor: 'Ginlong', strategyMode, strategyName: current.data?.strategyName, modes });
  const { schedule, slots, isReady, hasStored, save, isSaving, add } = editor;
  const offered = modes[0];
  // Used only while no mode is known. If either read is still loading, that one alone is shown, so
  // a failure of the other doesn't appear too early; when neither is loading, both are passed on.
  const modeAnswers = [running, offers];
  // The save button also appears for an empty list if something is stored; otherwise removing the
  // last period could not be saved. With no slots and nothing stored there is no button.
  return (
    <Screen
      title={t('vendors.chargeDischargeTimePeriod')}
      rightSlot={
        <IconButton icon="plus" label={t('vendors.addTimeSlot')} disabled={!offered || !isReady} onPress={() => offered && add(createSlot(offered))} />
      }
      footer={(slots.length > 0 || hasStored) && <Button label={t(isSaving ? 'vendors.saving' : 'common.save')} busy={isSaving} onPress={save} />}
    >
      <LoadState
        // Either answer may name the schedule.
        of={strategyMode ? schedule : (modeAnswers.find(({ state }) => state === 'loading') ?? modeAnswers)}
        failureText={t('vendors.queryScheduleConfigFailed')}
        isEmpty={!strategyMode}
        emptyText={t('vendors.queryScheduleConfigFailed')}
      >
        <LoadFailedNotice of={editor.answers} />
        <SlotList editor={editor} modes={modes} modeLabel={t('vendors.chargeDischargeSelection')} deletesAtOnce={false} />
      </LoadState>
    </Screen>
  );
}
