/*
 * Edits the slots of a day's cycle: each has a mode and a time span, shown in a preview and as a
 * section of its own. The modes on offer are read first, because the first of them names the
 * schedule that the editor loads and saves. Mode and times are changed in two sheets that share
 * one piece of state. Edits go to the editor, and its slots then redraw preview and sections.
 */
import { useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { IconButton } from '@/components/ui/IconButton';
import { ListRow } from '@/components/ui/ListRow';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { LoadState } from '@/components/ui/LoadState';
import { OptionSheet } from '@/components/ui/OptionSheet';
import { Screen } from '@/components/ui/Screen';
import { Section } from '@/components/ui/Section';
import { Text } from '@/components/ui/Text';
import { createSlot, findFreeTime, isStored, SELF_USE, type ScheduleSlotDraft } from '@/models/strategies/slots';
import { toClock } from '@/models/strategies/slotTimes';
import { useSlotModes } from '@/queries/strategies';
import { showConfirm } from '@/stores/events';
import { useSelectedSiteId } from '@/stores/site';
import { buildModeOptionsWithDefault, getModeColor } from './preview';
import { DayPreview } from './DayPreview';
import { ScheduleOf } from './ScheduleOf';
import { ScheduleSwitch } from './ScheduleSwitch';
import { TimeSheet } from './TimeSheet';
import { useScheduleEditor } from './useScheduleEditor';

/** The day's cycle of a HYX site; self-use runs wherever no slot says otherwise. */
export function HyxWeeklyPage() {
  const { t } = useTranslation();
  const siteId = useSelectedSiteId();
  // Keyed by site, so the slots and an open sheet start afresh when another site is selected.
  return (
    <ScheduleOf siteId={siteId} vendor="HYX" title={t('vendors.cycleConfig')}>
      <DayCycle key={siteId} siteId={siteId} />
    </ScheduleOf>
  );
}

/** The end of the day reads as midnight here. */
const toTimeLabel = (minutes: number) => toClock(minutes % 1440).join(':');

function DayCycle({ siteId }: { siteId: string }) {
  const { t } = useTranslation();
  const offered = useSlotModes(siteId);
  // The preview and the colours need self-use in the list too. Memoized so that the editor gets
  // the same array until the offers or the language change.
  const modes = useMemo(() => buildModeOptionsWithDefault(offered.data ?? [], t('vendors.selfUse')), [offered.data, t]);
  // Self-use can't be picked for a slot, since it fills whatever time the slots leave free.
  const choices = modes.filter(({ code }) => code !== SELF_USE);
  // Until the modes were read, nobody knows whose slots these are: a guess would save over others.
  const strategyMode = offered.data ? offered.data[0]?.code || SELF_USE : '';
  // The mode is '' before the offers are read. An empty offer, or a first entry without a code,
  // gives self-use: `||` catches the empty text, which `??` would let through.
  const editor = useScheduleEditor({ siteId, vendor: 'HYX', strategyMode, modes });
  const { schedule, slots, isReady, isOn, save, isSaving, add, edit, remove, removingId } = editor;
  // Holds the slot's id and not the slot, so the sheets show the current values after an edit.
  const [opened, setOpened] = useState<{ id: string; what: 'mode' | 'times' } | null>(null);
  // Looks the slot up anew on each render and checks which sheet was asked for, so at most one of
  // the two finds it. An open 'times' gives null for 'mode'. A slot that is gone gives null as
  // well, which closes its sheet.
  const find = (what: 'mode' | 'times') => slots.find(({ id }) => opened?.what === what && id === opened.id) ?? null;
  const modeSlot = find('mode');
  const timeSlot = find('times');
  const close = () => setOpened(null);

  // Takes the first mode that can be picked, or the first of all if there is none. `modes[0]!`
  // relies on the default having been added to the list. The new slot starts without parameters,
  // and the free time found among the present slots is passed on as its times.
  const addSlot = () => add(createSlot({ ...(choices[0] ?? modes[0]!), params: [] }, ...findFreeTime(slots)));
  // Nothing is removed before the user confirms. The dialog is marked as dangerous only for a
  // stored slot, not for one that was merely added here.
  const askToRemove = (slot: ScheduleSlotDraft) =>
    showConfirm(t('common.tips'), '确定要删除这个时段吗？', () => remove(slot), undefined, t('common.confirm'), t('common.cancel'), { danger: isStored(slot) });

  // Removal is locked for all slots while one is being removed or a save runs. A slot that ends at
  // minute 1440 is labelled as minute 0, since 1440 % 1440 is 0; the slot itself keeps 1440. In
  // the mode sheet, the `!` after `find` holds because the options come from the same `choices`.
  return (
    <Screen
      title={t('vendors.cycleConfig')}
      footer={<Button label={t(isSaving ? 'vendors.saving' : 'common.confirm')} busy={isSaving} disabled={!isSaving && !isReady} onPress={save} />}
    >
      <ScheduleSwitch siteId={siteId} strategyMode={strategyMode} isOn={isOn} />
      <LoadState of={[offered, schedule]} failureText={t('vendors.queryScheduleConfigFailed')}>
        <LoadFailedNotice of={editor.answers} />
        <DayPreview slots={slots} modes={modes} />
        <View style={{ gap: 4 }}>
          <Text role="heading" aria-level={2} strong>
            {t('vendors.strategyConfig')}
          </Text>
          <Text kind="caption" tone="secondary">
            {t('vendors.defaultSelfUseNotice')}
          </Text>
        </View>
        {slots.map((slot) => (
          <Section key={slot.id}>
            <View style={{ flexDirection: 'row', alignItems: 'center', paddingRight: 16 }}>
              <View style={{ width: 10, height: 10, marginLeft: 16, borderRadius: 5, backgroundColor: getModeColor(modes, slot.modeCode) }} />
              <View style={{ flex: 1 }}>
                <ListRow title={slot.modeName} onPress={() => setOpened({ id: slot.id, what: 'mode' })} />
              </View>
              <IconButton
                icon="trash-can-outline"
                label={`${t('common.delete')}, ${toTimeLabel(slot.start)}`}
                disabled={removingId !== null || isSaving}
                onPress={() => askToRemove(slot)}
              />
            </View>
            <ListRow
              title={t('vendors.timeSlot')}
              value={`${toTimeLabel(slot.start)} ~ ${toTimeLabel(slot.end)}`}
              onPress={() => setOpened({ id: slot.id, what: 'times' })}
            />
          </Section>
        ))}
        <Button kind="outline" icon="plus" label={t('vendors.addTimeSlot')} onPress={addSlot} />
        <Card style={{ gap: 8 }}>
          <Text role="heading" aria-level={2} strong>
            {t('vendors.modeDescription')}
          </Text>
          <Text kind="label" tone="secondary">
            {t('vendors.selfUseModeDesc')}
          </Text>
        </Card>
      </LoadState>
      <OptionSheet
        open={modeSlot !== null}
        onClose={close}
        title={t('vendors.timeSlotWorkMode')}
        options={choices.map(({ code, name }) => ({ value: code, label: name }))}
        selected={modeSlot?.modeCode}
        onSelect={(code) => modeSlot && edit({ ...modeSlot, modeCode: code, modeName: choices.find((mode) => mode.code === code)!.name })}
        cancelLabel={t('common.cancel')}
      />
      <TimeSheet
        slot={timeSlot}
        lastHour={24}
        onClose={close}
        onConfirm={(start, end) => {
          // Copies the slot with new times, so its id, mode and parameters stay. If the slot has
          // vanished meanwhile, the sheet just closes.
          if (timeSlot) edit({ ...timeSlot, start, end });
          close();
        }}
      />
    </Screen>
  );
}
