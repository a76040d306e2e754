/*
 * Lets the user choose a slot's start and end on hour and minute wheels. The outer component
 * decides whether the sheet is open and which slot it displays; the inner one holds the chosen
 * times as pairs of two-digit texts. Nothing reaches the parent before the confirm button, which
 * turns both pairs into minutes of the day, so cancelling drops the choice.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { AppSheet } from '@/components/ui/AppSheet';
import { ChoiceButtons } from '@/components/ui/ChoiceButtons';
import { DialogTitle } from '@/components/ui/DialogTitle';
import { Text } from '@/components/ui/Text';
import { Wheel, type WheelItem } from '@/components/ui/Wheel';
import { twoDigits } from '@/lib/text';
import type { ScheduleSlotDraft } from '@/models/strategies/slots';
import { toClock, toMinutes } from '@/models/strategies/slotTimes';

/**
 * Two-digit texts from zero up: a count of 3 gives "00", "01" and "02".
 */
const toItems = (count: number): WheelItem<string>[] => Array.from({ length: count }, (_, value) => twoDigits(value)).map((value) => ({ value, label: value }));
const minutes = toItems(60);

type Props = {
  /** The slot whose times are chosen; none closes the sheet. */
  slot: ScheduleSlotDraft | null;
  /** 24 where the day's last hour can be chosen, else 23. */
  lastHour: 23 | 24;
  onClose: () => void;
  onConfirm: (start: number, end: number) => void;
};

/** Where a slot begins and ends, on four wheels. */
export function TimeSheet({ slot, ...props }: Props) {
  const { t } = useTranslation();
  // Remembers the last slot, so the sheet still has content to show after the parent has set slot
  // to null.
  const [shown, setShown] = useState(slot);
  // Set during rendering, so a new slot appears without a first pass showing the old one; the
  // comparison ends the repetition.
  if (slot && slot !== shown) setShown(slot);
  // The key below joins id, start and end: another slot or other times mount the content anew,
  // because its state reads them only once.
  return (
    <AppSheet open={slot !== null} onOpenChange={(isOpen) => !isOpen && props.onClose()} disableDrag label={t('vendors.timeSlotSetting')}>
      <AppSheet.Frame style={{ gap: 16, paddingTop: 0 }}>
        {shown && <Content key={`${shown.id} ${shown.start} ${shown.end}`} slot={shown} {...props} />}
      </AppSheet.Frame>
    </AppSheet>
  );
}

function Content({ slot, lastHour, onClose, onConfirm }: Props & { slot: ScheduleSlotDraft }) {
  const { t } = useTranslation();
  const [start, setStart] = useState(() => toClock(slot.start));
  const [end, setEnd] = useState(() => toClock(slot.end));
  // The count includes hour 0: lastHour 23 gives "00" to "23", and 24 adds "24".
  const hours = toItems(lastHour + 1);
  // Each wheel replaces its half of the pair and keeps the other, so "08" and "30" with the hour
  // moved to "09" become 09:30.
  const wheels = (name: string, [hour, minute]: [string, string], set: (time: [string, string]) => void) => (
    <>
      <Wheel
        label={`${name}, ${t('vendors.hour')}`}
        items={hours}
        value={hour}
        onChange={(next) => set([next, minute])}
        visibleRows={3}
        choosesOnTap
        hasBand
        style={{ flex: 1 }}
      />
      <Wheel
        label={`${name}, ${t('vendors.minute')}`}
        items={minutes}
        value={minute}
        onChange={(next) => set([hour, next])}
        visibleRows={3}
        choosesOnTap
        hasBand
        style={{ flex: 1 }}
      />
    </>
  );
  return (
    <>
      <DialogTitle>{t('vendors.timeSlotSetting')}</DialogTitle>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
        {wheels(t('strategy.startTime'), start, setStart)}
        <Text tone="secondary">~</Text>
        {wheels(t('strategy.endTime'), end, setEnd)}
      </View>
      <ChoiceButtons onPress={() => onConfirm(toMinutes(start.join(':')), toMinutes(end.join(':')))} onCancel={onClose} />
    </>
  );
}
