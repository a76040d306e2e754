/*
 * Shows one day between two arrows and opens a calendar when the day is tapped. The caller owns
 * the day; only the open state and the month paged to are kept here. Arrows and calendar cells
 * both end in `choose`, which checks the limits, closes the calendar and reports the day.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { colors } from '@/lib/colors';
import { formatNowKey, shiftDayKey } from '@/lib/siteTime';
import { useSiteStore } from '@/stores/site';
import { Text } from '../ui/Text';
import { DayStepper } from './DayStepper';
import { PeriodCalendar } from './PeriodCalendar';
import { PeriodOverlay } from './PeriodOverlay';
import { readKey } from './periodSelection';

type Props = {
  /** "YYYY-MM-DD", in the site's calendar. */
  value: string;
  onChange: (day: string) => void;
  maxToday?: boolean;
  /** How many days before today can be chosen; none: any. */
  daysKept?: number;
  /** The day as it is written; today says so unless this is given. */
  format?: (day: string) => string;
};

/** One day of a history: step to its neighbours, or choose it in a calendar. */
export function SteppedDayPicker({ value, onChange, maxToday = true, daysKept, format }: Props) {
  const { t } = useTranslation();
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  const today = formatNowKey('day', siteTimezone);
  // Today is not counted: with 7 days kept on 2026-07-24 the earliest is 2026-07-17, which makes
  // eight days on offer.
  const earliest = daysKept === undefined ? undefined : shiftDayKey(today, -daysKept);
  const [isOpen, setOpen] = useState(false);
  // A value that is no real date falls back to the site's today.
  const day = readKey('day', value) ?? today;
  // The month is stored with the day it was paged for. Once the day changes, the stored month no
  // longer counts and the calendar shows the new day's month, without an effect to reset it.
  const [shown, setShown] = useState({ day, month: day.slice(0, 7) });
  const month = shown.day === day ? shown.month : day.slice(0, 7);

  const choose = (next: string) => {
    // A day outside the limits changes nothing and leaves the calendar as it is.
    if ((earliest && next < earliest) || (maxToday && next > today)) return;
    setOpen(false);
    onChange(next);
  };
  const label = format ? format(day) : day === today ? t('stats.toToday') : day;
  return (
    <>
      <DayStepper
        day={day}
        earliest={earliest}
        maxToday={maxToday}
        onChange={choose}
        onPress={() => setOpen(true)}
        label={t('devices.cameraPlayer.chooseDay', { day: label })}
      >
        <Text figures strong>
          {label}
        </Text>
      </DayStepper>
      <PeriodOverlay open={isOpen} label={t('stats.selectDate')} placement="bottom" onClose={() => setOpen(false)}>
        <PeriodCalendar
          period="hour"
          shown={month}
          onShow={(next) => setShown({ day, month: next })}
          selection={{ start: day, end: null }}
          onTap={choose}
          today={today}
          maxToday={maxToday}
          earliest={earliest}
          accentColor={colors.accent}
        />
      </PeriodOverlay>
    </>
  );
}
