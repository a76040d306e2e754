/*
 * Draws a grid of days, months or years and reports taps and paging, holding no state of its own.
 * The caller owns the month on display and the selection: an arrow hands another month to onShow,
 * a cell hands its key to onTap. The keys come from the grid functions of periodSelection, Rows
 * cuts them into lines, and renderCell decides for each key whether it is chosen, today or
 * disabled. Keys are compared as text, which works because they are zero-padded and run from year
 * to day.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { colors } from '@/lib/colors';
import type { Period } from '@/lib/siteTime';
import { Icon, type IconName } from '../ui/Icon';
import { Text } from '../ui/Text';
import { Touchable } from '../ui/Touchable';
import { getMonthGrid, getMonths, getYears, isChosen, shiftMonth, type Selection } from './periodSelection';

const WEEKDAYS = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'];

type Props = {
  period: Period;
  /** The month on display. */
  shown: string;
  /**
   * Receives "YYYY-MM" for month pages too, where an arrow moves by twelve months.
   */
  onShow: (month: string) => void;
  selection: Selection;
  onTap: (key: string) => void;
  /**
   * A full day key: it is cut to the length of month and year keys before it is compared with
   * them.
   */
  today: string;
  /** Leaves out what lies after today. */
  maxToday: boolean;
  /** The first day on offer; none: any. */
  earliest?: string;
  accentColor: string;
  /** Takes the height that there is, as on a phone that lies on its side. */
  isFitted?: boolean;
};

/** Days of a month, months of a year, or years, to choose from. */
export function PeriodCalendar({ period, shown, onShow, selection, onTap, today, maxToday, earliest = '', accentColor, isFitted = false }: Props) {
  const { t, i18n } = useTranslation();
  // "hour" means the hours of one day, so it is chosen from the same grid of days as "day".
  const isDays = period === 'hour' || period === 'day';
  // The year grid has no arrows, so this year fixes its choice: "2026-07" offers 2021 to 2032.
  const year = shown.slice(0, 4);
  /** Where only some days are on offer, no step leads past them. */
  const isShort = earliest !== '';
  // Kept in their order from left to right; the sign of `months` later puts a step before or after
  // the title. With `earliest` set the jumps by a year drop out, which leaves a grid of months
  // without arrows.
  const steps: { icon: IconName; months: number }[] = [
    ...(isShort ? [] : ([{ icon: 'chevron-double-left', months: -12 }] as const)),
    ...(isDays
      ? ([
          { icon: 'chevron-left', months: -1 },
          { icon: 'chevron-right', months: 1 },
        ] as const)
      : []),
    ...(isShort ? [] : ([{ icon: 'chevron-double-right', months: 12 }] as const)),
  ];
  const renderStep = ({ icon, months }: (typeof steps)[number]) => {
    // Without `earliest` each step stays enabled, and later months can be paged to even if their
    // cells are disabled. With it, whole months are compared: for an earliest day of 2026-06-20,
    // June can still be reached from July, but May cannot.
    const month = shiftMonth(shown, months);
    return (
      <Touchable
        key={icon}
        label={isDays && Math.abs(months) === 1 ? month : month.slice(0, 4)}
        disabled={isShort && (month < earliest.slice(0, 7) || (maxToday && month > today.slice(0, 7)))}
        onPress={() => onShow(month)}
        style={{ alignItems: 'center' }}
      >
        <Icon name={icon} />
      </Touchable>
    );
  };

  // Keys without a time are parsed as midnight UTC, so they must be written in UTC too; in a zone
  // west of it, 1 July would be read out as 30 June.
  const speller = new Intl.DateTimeFormat(i18n.language, { year: 'numeric', month: 'long', day: isDays ? 'numeric' : undefined, timeZone: 'UTC' });
  const spell = (key: string) => speller.format(Date.parse(key));
  // The limits are cut to the key's length, so the month or year that holds today stays open:
  // "2026-07" is not greater than "2026-07" out of "2026-07-24". An empty `earliest` disables
  // nothing, as no text sorts before an empty one.
  const renderCell = (key: string, text: string) => (
    <Cell
      key={key}
      name={period === 'year' ? key : isDays ? spell(key) : `${text}, ${spell(key)}`}
      text={text}
      shape={isDays ? 'day' : period === 'month' ? 'month' : 'year'}
      isChosen={isChosen(period, selection, key)}
      isToday={isDays && key === today}
      isDisabled={(maxToday && key > today.slice(0, key.length)) || key < earliest.slice(0, key.length)}
      isFitted={isFitted}
      accentColor={accentColor}
      onPress={() => onTap(key)}
    />
  );
  const rows = { isFitted };

  return (
    <View style={isFitted && { flex: 1 }}>
      {period !== 'year' && (
        <View style={{ flexDirection: 'row', alignItems: 'center' }}>
          {steps.filter(({ months }) => months < 0).map(renderStep)}
          <Text flex={1} textAlign="center" figures>
            {isDays ? shown : year}
          </Text>
          {steps.filter(({ months }) => months > 0).map(renderStep)}
        </View>
      )}
      {isDays && (
        <View style={{ flexDirection: 'row' }}>
          {WEEKDAYS.map((day) => (
            <Text key={day} kind="caption" tone="secondary" flex={1} textAlign="center">
              {t(`stats.weeks.${day}`)}
            </Text>
          ))}
        </View>
      )}
      {isDays && <Rows {...rows} cells={getMonthGrid(shown)} perRow={7} render={(key) => renderCell(key, String(Number(key.slice(8))))} />}
      {period === 'month' && <Rows {...rows} cells={getMonths(year)} perRow={4} render={(key) => renderCell(key, key.slice(5))} />}
      {period === 'year' && <Rows {...rows} cells={getYears(year)} perRow={4} render={(key) => renderCell(key, key)} />}
    </View>
  );
}

type RowsProps = { cells: (string | null)[]; perRow: number; isFitted: boolean; render: (key: string) => ReactNode };

function Rows({ cells, perRow, isFitted, render }: RowsProps) {
  // The number of cells must be a multiple of `perRow`, as it is for 42 by 7 and 12 by 4; cells of
  // an incomplete last row would be left out.
  const rows = Array.from({ length: cells.length / perRow }, (_, row) => cells.slice(row * perRow, (row + 1) * perRow));
  // Where height is short, a week without a day takes none.
  const shown = isFitted ? rows.filter((row) => row.some(Boolean)) : rows;
  // Rows that are not fitted have a fixed height and keep their empty weeks, so a grid of days is
  // 6 × 46 = 276 high in each month and does not jump while paging. Fitted rows share the height
  // instead: February 2026 fills just four.
  return (
    <View style={isFitted && { flex: 1 }}>
      {shown.map((row, index) => (
        <View key={index} style={[{ flexDirection: 'row' }, isFitted ? { flex: 1 } : { height: perRow === 7 ? 46 : 68 }]}>
          {row.map((key, column) => (key ? render(key) : <View key={column} style={{ flex: 1 }} />))}
        </View>
      ))}
    </View>
  );
}

const shapes = StyleSheet.create({
  day: { width: 40, height: 40, borderRadius: 10 },
  month: { width: 50, height: 50, borderRadius: 25 },
  year: { width: 70, height: 50, borderRadius: 10 },
});

type CellProps = {
  name: string;
  text: string;
  shape: keyof typeof shapes;
  isChosen: boolean;
  isToday: boolean;
  isDisabled: boolean;
  isFitted: boolean;
  accentColor: string;
  onPress: () => void;
};

/**
 * The prop is renamed because `isChosen` is also the imported function. A chosen cell loses its
 * border, so today's accent border shows only while today is not chosen.
 */
function Cell({ name, text, shape, isChosen: isOn, isToday, isDisabled, isFitted, accentColor, onPress }: CellProps) {
  return (
    <Touchable
      label={name}
      aria-pressed={isOn}
      disabled={isDisabled}
      onPress={onPress}
      // As wide as the places without a day: the phone's layout adds a least width to a cell's share.
      style={{ flex: 1, alignItems: 'center', minWidth: 0, minHeight: 0, paddingVertical: isFitted ? 1 : 0 }}
    >
      <View
        style={[
          shapes[shape],
          // The shape gives way where rows are low.
          { flexShrink: 1, alignItems: 'center', justifyContent: 'center', borderWidth: isOn ? 0 : 1 },
          { borderColor: isToday ? accentColor : colors.line, backgroundColor: isOn ? accentColor : 'transparent' },
        ]}
      >
        <Text kind="label" figures>
          {text}
        </Text>
      </View>
    </Touchable>
  );
}
