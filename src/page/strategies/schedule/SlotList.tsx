/*
 * Lists the slots held by the schedule editor and opens one shared sheet for a mode or for times.
 * A card only reports which of its rows was pressed; the sheet's answer is turned into a full
 * draft and passed to edit, which replaces the slot with the same id. With no slots a plain notice
 * stands in for cards and sheets.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { OptionSheet } from '@/components/ui/OptionSheet';
import { Text } from '@/components/ui/Text';
import { withMode, type ModeOption } from '@/models/strategies/slots';
import { SlotCard } from './SlotCard';
import { TimeSheet } from './TimeSheet';
import type { ScheduleEditor } from './useScheduleEditor';

type Props = {
  editor: ScheduleEditor;
  modes: ModeOption[];
  modeLabel: string;
  /** Stored slots are deleted at once, else with the next save. */
  deletesAtOnce: boolean;
};

/** The slots of a schedule, each with all its parameters. */
export function SlotList({ editor: { slots, edit, remove, drop, removingId, isSaving }, modes, modeLabel, deletesAtOnce }: Props) {
  const { t } = useTranslation();
  // Holds the id and not the slot itself, so the sheets work on the draft as it is after the
  // latest edit.
  const [opened, setOpened] = useState<{ id: string; what: 'mode' | 'times' } | null>(null);
  // Gives null for the sheet that isn't asked for, and also when the opened slot has left the
  // list, which closes its sheet.
  const find = (what: 'mode' | 'times') => slots.find(({ id }) => opened?.what === what && id === opened.id) ?? null;
  const modeSlot = find('mode');
  const timeSlot = find('times');
  const close = () => setOpened(null);
  if (slots.length === 0) {
    return (
      <Text tone="secondary" textAlign="center" paddingVertical={32}>
        {t('vendors.noTimeSlotConfig')}
      </Text>
    );
  }
  // A running save blocks the delete button of every card, a running removal only that of its own
  // slot.
  return (
    <>
      {slots.map((slot, index) => (
        <SlotCard
          key={slot.id}
          title={`${t('vendors.timeSlotConfig')}${index + 1}`}
          modeLabel={modeLabel}
          slot={slot}
          onOpenMode={() => setOpened({ id: slot.id, what: 'mode' })}
          onOpenTimes={() => setOpened({ id: slot.id, what: 'times' })}
          onChange={edit}
          onRemove={() => (deletesAtOnce ? remove(slot) : drop(slot))}
          isRemoving={removingId === slot.id || isSaving}
        />
      ))}
      <OptionSheet
        open={modeSlot !== null}
        onClose={close}
        title={modeLabel}
        options={modes.map(({ code, name }) => ({ value: code, label: name }))}
        selected={modeSlot?.modeCode}
        onSelect={(code) =>
          modeSlot &&
          edit(
            withMode(
              modeSlot,
              modes.find((mode) => mode.code === code)!,
            ),
          )
        }
        cancelLabel={t('common.cancel')}
      />
      <TimeSheet
        slot={timeSlot}
        lastHour={23}
        onClose={close}
        onConfirm={(start, end) => {
          if (timeSlot) edit({ ...timeSlot, start, end });
          close();
        }}
      />
    </>
  );
}
