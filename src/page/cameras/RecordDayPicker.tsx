/*
 * Lets the user pick one day of recordings, by stepping from day to day or from a calendar that
 * opens over the page. The chosen day belongs to the parent; only the open state and the month
 * being leafed through are kept here. Both ways of choosing end in the same function, which holds
 * the limits.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { DayStepper } from '@/components/period/DayStepper';
import { PeriodCalendar } from '@/components/period/PeriodCalendar';
import { PeriodOverlay } from '@/components/period/PeriodOverlay';
import { readKey } from '@/components/period/periodSelection';
import { colors } from '@/components/ui/colors';
import { Text } from '@/components/ui/Text';
import { formatNowKey, shiftDayKey } from '@/lib/siteTime';
import { useSiteStore } from '@/stores/site';

/** Recordings are kept for today and the seven days before, in the site's calendar. */
const DAYS_KEPT = 7;

type Props = { value: string; onChange: (day: string) => void; maxToday?: boolean };

export function RecordDayPicker({ value, onChange, maxToday = true }: Props) {
  const { t } = useTranslation();
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  // Today is taken in the site's time zone, so near midnight it can differ from the phone's day.
  // With the 10th as today, the earliest day is the 3rd: eight days in all.
  const today = formatNowKey('day', siteTimezone);
  const earliest = shiftDayKey(today, -DAYS_KEPT);
  const [isOpen, setOpen] = useState(false);
  // A value that can't be read as a day falls back to today.
  const day = readKey('day', value) ?? today;
  const [shown, setShown] = useState({ day, month: day.slice(0, 7) });
  // The leafed month counts only for the day it was leafed from. When another day arrives, its own
  // month is shown at once, with no effect needed to reset the state.
  const month = shown.day === day ? shown.month : day.slice(0, 7);

  const choose = (next: string) => {
    // Day keys run from year to day, so comparing them as text compares them in time. A day out of
    // range is ignored and the calendar stays open.
    if (next < earliest || (maxToday && next > today)) return;
    setOpen(false);
    onChange(next);
  };
  const label = day === today ? t('stats.toToday') : day;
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
