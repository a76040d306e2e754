/*
 * Lets the time slots of one strategy mode be edited and saved. The outer component takes the site
 * from the store and the mode from the route and leaves the check of the maker to a wrapper.
 * Inside, the modes on offer feed an editor that holds the slots, and the switch, the list and the
 * save button all work on that one editor.
 */
import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { IconButton } from '@/components/ui/IconButton';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { LoadFailure } from '@/components/ui/LoadFailure';
import { LoadState } from '@/components/ui/LoadState';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { firstText } from '@/lib/read';
import { firstParam, type RouteParams } from '@/lib/routeParams';
import { createSlot } from '@/models/strategies/slots';
import { useSlotModes } from '@/queries/strategies';
import { useSelectedSiteId } from '@/stores/site';
import { ScheduleOf } from './ScheduleOf';
import { ScheduleSwitch } from './ScheduleSwitch';
import { SlotList } from './SlotList';
import { useScheduleEditor } from './useScheduleEditor';

/** The time slots of a FOX site. Whoever comes without knowing the inverter's maker is led to that maker's page. */
export function FoxScheduleConfigPage() {
  const { t } = useTranslation();
  const params: RouteParams = useLocalSearchParams();
  const siteId = useSelectedSiteId();
  // The route has to name the mode. Without it the page shows a failure text in place of the
  // slots.
  const strategyMode = firstText(firstParam(params.strategyMode));
  // The key joins site and mode: a change of either mounts a new editor, so slots drafted for one
  // are not carried over to the other.
  return (
    <ScheduleOf siteId={siteId} vendor="FOX" strategyMode={strategyMode} title={t('vendors.scheduleModeConfig')}>
      <FoxSchedule key={`${siteId}:${strategyMode}`} siteId={siteId} strategyMode={strategyMode} />
    </ScheduleOf>
  );
}

function FoxSchedule({ siteId, strategyMode }: { siteId: string; strategyMode: string }) {
  const { t } = useTranslation();
  const offers = useSlotModes(siteId);
  // Empty until the modes are read, which also leaves `offered` undefined and the plus button
  // disabled.
  const modes = offers.data ?? [];
  // The editor is the single owner of the slots. The plus button and the list change them through
  // it, and `save` takes no arguments because the editor already has them.
  const editor = useScheduleEditor({ siteId, vendor: 'FOX', strategyMode, modes });
  const { schedule, isReady, isOn, save, isSaving, add } = editor;
  // A new slot starts in the page's own mode if that is on offer, else in the first: with modes A
  // and B, a route naming B gives B, and one naming C gives A. With no modes there is nothing to
  // add.
  const offered = modes.find(({ code }) => code === strategyMode) ?? modes[0];
  // Adding and saving both wait for `isReady`; during a save the button shows as busy and not as
  // disabled. A refresh reads the schedule and the modes together, since the slots need both.
  return (
    <Screen
      title={t('vendors.scheduleModeConfig')}
      footer={<Button label={t(isSaving ? 'vendors.saving' : 'common.save')} busy={isSaving} disabled={!isSaving && !isReady} onPress={save} />}
    >
      <ScheduleSwitch siteId={siteId} strategyMode={strategyMode} isOn={isOn} />
      <View style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' }}>
        <Text role="heading" aria-level={2} strong>
          {t('vendors.timeSlotConfig')}
        </Text>
        <IconButton icon="plus" label={t('vendors.addTimeSlot')} disabled={!offered || !isReady} onPress={() => offered && add(createSlot(offered))} />
      </View>
      {strategyMode ? (
        <LoadState
          of={{ ...schedule, refresh: () => Promise.all([schedule.refresh(), offers.refresh()]) }}
          failureText={t('vendors.queryScheduleConfigFailed')}
        >
          <LoadFailedNotice of={editor.answers} />
          <SlotList editor={editor} modes={modes} modeLabel={t('vendors.timeSlotWorkMode')} deletesAtOnce />
        </LoadState>
      ) : (
        <LoadFailure text={t('vendors.missingStrategyModeParam')} />
      )}
    </Screen>
  );
}
