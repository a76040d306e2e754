/*
 * Lets the user pick a date on year, month and day wheels inside a sheet. The wheels keep a draft
 * of their own, and the caller hears of it only through the confirm button, which reports the day
 * and then closes the sheet. Months count from 1 in the draft, so one is taken off when the local
 * Date is built for the day key.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { AppSheet } from '@/components/ui/AppSheet';
import { Button } from '@/components/ui/Button';
import { Wheel, type WheelItem } from '@/components/ui/Wheel';
import { formatDayKeyFromTs, parseYMD } from '@/lib/siteTime';
import { clampScheduledDay, getScheduledDaysInMonth } from '@/models/charger/scheduleTimes';

const YEARS = { first: 2020, last: 2035 };

type Props = { open: boolean; day: string; onClose: () => void; onChoose: (day: string) => void };

/** Chooses a day on three wheels; closed in any other way, it changes nothing. */
export function DayWheels({ open, day, onClose, onChoose }: Props) {
  const { t } = useTranslation();
  return (
    <AppSheet open={open} onOpenChange={(isOpen) => !isOpen && onClose()} disableDrag label={t('stats.selectDate')}>
      <Wheels
        day={day}
        onConfirm={(chosen) => {
          onChoose(chosen);
          onClose();
        }}
      />
    </AppSheet>
  );
}

function Wheels({ day: start, onConfirm }: { day: string; onConfirm: (day: string) => void }) {
  const { t } = useTranslation('smartHome');
  // The start day is read once, when the wheels mount; a later change of the prop does not move
  // them. It must be a day that parseYMD can read, since the result is taken apart without a null
  // check.
  const [{ year, month, day }, setDate] = useState(() => parseYMD(start)!);
  const turn = (part: { year?: number; month?: number; day?: number }) =>
    setDate((current) => {
      // The day is clamped after the new part is merged, because the new month or year may be
      // shorter: with 31 March on the wheels, turning to April would otherwise leave a day that
      // does not exist.
      const next = { ...current, ...part };
      return { ...next, day: clampScheduledDay(next.year, next.month, next.day) };
    });
  // Both ends are included, hence the added one: 2020 to 2035 gives 16 rows, the first with the
  // value 2020 + 0.
  const list = (first: number, last: number, text: string): WheelItem<number>[] =>
    Array.from({ length: last - first + 1 }, (_, index) => ({ value: first + index, label: t(text, { value: first + index }) }));
  const look = { rowHeight: 42, visibleRows: 7, hasBand: true };
  return (
    <AppSheet.Frame style={{ gap: 16, paddingTop: 0 }}>
      <View style={{ flexDirection: 'row', justifyContent: 'center' }}>
        <Wheel
          {...look}
          label={t('vendors.year', { ns: 'common' })}
          items={list(YEARS.first, YEARS.last, '{{value}}年')}
          value={year}
          onChange={(value) => turn({ year: value })}
          style={{ width: 122 }}
        />
        <Wheel
          {...look}
          label={t('vendors.month', { ns: 'common' })}
          items={list(1, 12, '{{value}}月')}
          value={month}
          onChange={(value) => turn({ month: value })}
          style={{ width: 86 }}
        />
        <Wheel
          {...look}
          label={t('vendors.day', { ns: 'common' })}
          items={list(1, getScheduledDaysInMonth(year, month), '{{value}}日')}
          value={day}
          onChange={(value) => turn({ day: value })}
          style={{ width: 86 }}
        />
      </View>
      <Button label={t('确定')} onPress={() => onConfirm(formatDayKeyFromTs(new Date(year, month - 1, day).getTime()))} />
    </AppSheet.Frame>
  );
}
