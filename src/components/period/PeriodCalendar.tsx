import { useTranslation } from 'react-i18next';
import { Pressable, View } from 'react-native';
import { useTheme } from '@tamagui/core';
import type { Period } from '@/lib/siteTime';
import { Icon, type IconName } from '../ui/Icon';
import { Text } from '../ui/Text';
import { getMonthGrid, getMonths, getYears, isChosen, shiftMonth, type Selection } from './periodSelection';

const WEEKDAYS = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'];

type Props = {
  period: Period;
  /** The month on display. */
  shown: string;
  onShow: (month: string) => void;
  selection: Selection;
  onTap: (key: string) => void;
  today: string;
  /** Leaves out what lies after today. */
  maxToday: boolean;
  accentColor: string;
};

/** Days of a month, months of a year, or years, to choose from. */
export function PeriodCalendar({ period, shown, onShow, selection, onTap, today, maxToday, accentColor }: Props) {
  const { t } = useTranslation();
  const isDays = period === 'hour' || period === 'day';
  const year = shown.slice(0, 4);

  const renderCell = (key: string, text: string) => {
    const isAfterToday = maxToday && key > today.slice(0, key.length);
    return (
      <Cell
        key={key}
        name={key}
        text={text}
        shape={isDays ? 'day' : period === 'month' ? 'month' : 'year'}
        isChosen={isChosen(period, selection, key)}
        isToday={isDays && key === today}
        isDisabled={isAfterToday}
        accentColor={accentColor}
        onPress={() => onTap(key)}
      />
    );
  };

  return (
    <View style={{ gap: 12 }}>
      {period !== 'year' && (
        <View style={{ flexDirection: 'row', alignItems: 'center' }}>
          <Step icon="chevron-double-left" name={shiftMonth(shown, -12).slice(0, 4)} onPress={() => onShow(shiftMonth(shown, -12))} />
          {isDays && <Step icon="chevron-left" name={shiftMonth(shown, -1)} onPress={() => onShow(shiftMonth(shown, -1))} />}
          <Text flex={1} textAlign="center" figures>
            {isDays ? shown : year}
          </Text>
          {isDays && <Step icon="chevron-right" name={shiftMonth(shown, 1)} onPress={() => onShow(shiftMonth(shown, 1))} />}
          <Step icon="chevron-double-right" name={shiftMonth(shown, 12).slice(0, 4)} onPress={() => onShow(shiftMonth(shown, 12))} />
        </View>
      )}
      {isDays && (
        <View style={{ flexDirection: 'row', justifyContent: 'space-between' }}>
          {WEEKDAYS.map((day) => (
            <Text key={day} kind="caption" tone="secondary" width={40} textAlign="center">
              {t(`stats.weeks.${day}`)}
            </Text>
          ))}
        </View>
      )}
      {isDays && <Rows cells={getMonthGrid(shown)} perRow={7} gap={7} render={(key) => renderCell(key, String(Number(key.slice(8))))} />}
      {period === 'month' && <Rows cells={getMonths(year)} perRow={4} gap={24} render={(key) => renderCell(key, key.slice(5))} />}
      {period === 'year' && <Rows cells={getYears(year)} perRow={4} gap={18} render={(key) => renderCell(key, key)} />}
    </View>
  );
}

function Step({ icon, name, onPress }: { icon: IconName; name: string; onPress: () => void }) {
  return (
    <Pressable
      role="button"
      aria-label={name}
      onPress={onPress}
      style={({ pressed }) => ({ width: 44, height: 44, alignItems: 'center', justifyContent: 'center', opacity: pressed ? 0.5 : 1 })}
    >
      <Icon name={icon} />
    </Pressable>
  );
}

type RowsProps = { cells: (string | null)[]; perRow: number; gap: number; render: (key: string) => React.ReactNode };

function Rows({ cells, perRow, gap, render }: RowsProps) {
  const rows = Array.from({ length: cells.length / perRow }, (_, row) => cells.slice(row * perRow, (row + 1) * perRow));
  return (
    <View style={{ gap }}>
      {rows.map((row, index) => (
        <View key={index} style={{ flexDirection: 'row', justifyContent: perRow === 7 ? 'space-between' : 'space-around' }}>
          {row.map((key, column) => (key ? render(key) : <View key={column} style={{ width: 40, height: 40 }} />))}
        </View>
      ))}
    </View>
  );
}

const shapes = {
  day: { width: 40, height: 40, borderRadius: 10 },
  month: { width: 50, height: 50, borderRadius: 25 },
  year: { width: 70, height: 50, borderRadius: 10 },
};

type CellProps = {
  name: string;
  text: string;
  shape: keyof typeof shapes;
  isChosen: boolean;
  isToday: boolean;
  isDisabled: boolean;
  accentColor: string;
  onPress: () => void;
};

function Cell({ name, text, shape, isChosen: isOn, isToday, isDisabled, accentColor, onPress }: CellProps) {
  const theme = useTheme();
  return (
    <Pressable
      role="button"
      aria-label={name}
      aria-selected={isOn}
      aria-disabled={isDisabled}
      disabled={isDisabled}
      hitSlop={3}
      onPress={onPress}
      style={({ pressed }) => ({
        ...shapes[shape],
        alignItems: 'center',
        justifyContent: 'center',
        borderWidth: isOn ? 0 : 1,
        borderColor: isToday ? accentColor : theme.separator.get(),
        backgroundColor: isOn ? accentColor : 'transparent',
        opacity: isDisabled ? 0.35 : pressed ? 0.6 : 1,
      })}
    >
      <Text kind="label" color={isOn ? '#FFFFFF' : '$label'} figures>
        {text}
      </Text>
    </Pressable>
  );
}
