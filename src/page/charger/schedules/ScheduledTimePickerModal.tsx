/*
 * Shows a sheet with wheels for choosing when a charge begins. The caller owns the chosen time:
 * the wheels show `value`, and a turned wheel sends a whole new set of parts through `onChange`,
 * which must come back as `value` before the next turn. A one-off start is kept from lying in the
 * past, both by the lowest item of the wheels and by a correction after the turn; a repeating rule
 * shows hour and minute alone and skips both.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { AppSheet } from '@/components/ui/AppSheet';
import { ChoiceButtons } from '@/components/ui/ChoiceButtons';
import { DialogTitle } from '@/components/ui/DialogTitle';
import { Wheel, type WheelItem } from '@/components/ui/Wheel';
import type { Zone } from '@/lib/siteTime';
import {
  buildScheduledDateTime,
  formatScheduledTimePart,
  getScheduledDatePartMinimums,
  getScheduledDaysInMonth,
  getScheduledNowParts,
  getScheduledYearRange,
  notBefore,
  type ScheduledDateTimeParts,
} from '@/models/charger/scheduleTimes';

type Part = keyof ScheduledDateTimeParts;

/**
 * Both ends are included, so 9 to 12 gives the four items 9, 10, 11 and 12. A lowest value above
 * the highest gives an empty wheel.
 */
const createPickerItems = (lowest: number, highest: number, format = formatScheduledTimePart): WheelItem<number>[] =>
  Array.from({ length: Math.max(0, highest - lowest + 1) }, (_, index) => ({ value: lowest + index, label: format(lowest + index) }));

/** The date after one wheel has turned: one that exists, and never one that has passed. */
const turnScheduledPart = (chosen: ScheduledDateTimeParts, part: Part, value: number, now: ScheduledDateTimeParts): ScheduledDateTimeParts =>
  notBefore(now, buildScheduledDateTime({ ...chosen, [part]: value }));

type Props = {
  visible: boolean;
  /** A repeating rule has a time of day only. */
  isRepeated: boolean;
  value: ScheduledDateTimeParts;
  timeZone?: Zone;
  title: string;
  cancelText: string;
  confirmText: string;
  /**
   * Also runs when the sheet reports that it was closed, not just for the cancel button.
   */
  onCancel: () => void;
  /**
   * Carries no value, so the caller must have kept the last one from `onChange`.
   */
  onConfirm: () => void;
  onChange: (value: ScheduledDateTimeParts) => void;
};

/** When a charge begins, on wheels that show the clock of the site. */
export function ScheduledTimePickerModal({ visible, isRepeated, value, timeZone, title, cancelText, confirmText, onCancel, onConfirm, onChange }: Props) {
  const { t } = useTranslation();
  const now = getScheduledNowParts(timeZone);
  // The minimums depend on the chosen date as well as on the current time, so they are worked out
  // anew with each render.
  const lowest = isRepeated ? { month: 1, day: 1, hour: 0, minute: 0 } : getScheduledDatePartMinimums(now, value);
  const years = getScheduledYearRange(now.year);
  // For a repeating rule the date plays no part, so a single field is replaced: turning the hour
  // of 14:30 to 8 gives 8:30, even if that has passed today.
  const turn = (part: Part) => (next: number) => onChange(isRepeated ? { ...value, [part]: next } : turnScheduledPart(value, part, next, now));
  const columns: { part: Part; label: string; items: WheelItem<number>[]; flex: number }[] = [
    { part: 'year', label: 'vendors.year', items: createPickerItems(years.start, years.end, String), flex: 1.25 },
    { part: 'month', label: 'vendors.month', items: createPickerItems(lowest.month, 12), flex: 0.9 },
    { part: 'day', label: 'vendors.day', items: createPickerItems(lowest.day, getScheduledDaysInMonth(value.year, value.month)), flex: 0.9 },
    { part: 'hour', label: 'vendors.hour', items: createPickerItems(lowest.hour, 23), flex: 0.9 },
    { part: 'minute', label: 'vendors.minute', items: createPickerItems(lowest.minute, 59), flex: 0.9 },
  ];
  return (
    <AppSheet open={visible} onOpenChange={(isOpen) => !isOpen && onCancel()} disableDrag label={title}>
      <AppSheet.Frame style={{ gap: 16, paddingTop: 0 }}>
        <DialogTitle>{title}</DialogTitle>
        <View style={{ flexDirection: 'row' }}>
          {columns
            .filter(({ part }) => !isRepeated || part === 'hour' || part === 'minute')
            .map(({ part, label, items, flex }) => (
              <Wheel key={part} label={t(label)} items={items} value={value[part]} onChange={turn(part)} hasBand style={{ flex: isRepeated ? 1 : flex }} />
            ))}
        </View>
        <ChoiceButtons label={confirmText} onPress={onConfirm} cancelLabel={cancelText} onCancel={onCancel} />
      </AppSheet.Frame>
    </AppSheet>
  );
}
