import { useState, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { colors } from '@/lib/colors';
import { formatNowKey, type Period } from '@/lib/siteTime';
import { showAlert } from '@/stores/events';
import { useSiteStore } from '@/stores/site';
import { ChoiceButtons } from '../ui/ChoiceButtons';
import { PeriodCalendar } from './PeriodCalendar';
import { PeriodOverlay } from './PeriodOverlay';
import { confirmSelection, formatSelection, readSelection, tapKey, toStatsTimeRange, type Selection, type StatsTimeRange } from './periodSelection';
import { PanelTrigger, PillTrigger } from './PeriodTrigger';

export type { StatsTimeRange } from './periodSelection';

type Props = {
  /** What is chosen: one day ("hour"), days, months or years. */
  period: Period;
  value: { start?: string | null; end?: string | null };
  onChangeMs?: (range: StatsTimeRange) => void;
  /** Leaves out what lies after the site's today. */
  maxToday?: boolean;
  /** The most days between the first and the last; null: any number. */
  maxRangeDays?: number | null;
  /** One month, never a range of months. */
  singleSelection?: boolean;
  /** Shown while nothing is chosen. */
  title?: string;
  confirmText?: string;
  cancelText?: string;
  resetText?: string;
  accentColor?: string;
  placement?: 'bottom' | 'right';
  triggerVariant?: 'default' | 'panel';
  renderTrigger?: (open: () => void) => ReactNode;
  panelBorderRadius?: number;
  panelBackgroundColor?: string;
  /** Both change nothing: the app is dark throughout, and its texts follow the interface's language. */
  themeVariant?: 'dark' | 'light';
  locale?: string;
};

/** Chooses the time that a chart or a list covers, in the calendar of the site. */
export function CrossPlatformDatePicker({
  period,
  value,
  onChangeMs,
  maxToday = true,
  maxRangeDays = 6,
  singleSelection = false,
  title,
  confirmText,
  cancelText,
  resetText,
  accentColor = colors.accent,
  placement = 'bottom',
  triggerVariant = 'default',
  renderTrigger,
  panelBorderRadius = 8,
  panelBackgroundColor = '#17181c',
}: Props) {
  const { t } = useTranslation();
  const siteTimezone = useSiteStore((state) => state.siteTimezone);
  const [isOpen, setIsOpen] = useState(false);

  const today = formatNowKey('day', siteTimezone);
  const source = [period, value.start, value.end, siteTimezone].join(' ');
  const read = () => {
    const selection = readSelection(period, value);
    return { source, selection, shown: toMonth(selection.start ?? today) };
  };
  const [kept, setKept] = useState(read);
  /** Taps count until the caller's choice changes. */
  const state = kept.source === source ? kept : read();
  if (state !== kept) setKept(state);
  const select = (selection: Selection) => setKept({ ...state, selection });

  const rules = { singleSelection, maxRangeDays };
  const label = formatSelection(state.selection, title ?? t('stats.selectDate'));
  const open = () => setIsOpen(true);
  const cancel = () => {
    setKept(read());
    setIsOpen(false);
  };
  const tap = (key: string) => {
    const next = tapKey(period, state.selection, key, rules);
    if (next) select(next);
    else showAlert(t('stats.tips'), t('stats.rangeTooLong'));
  };
  const confirm = () => {
    const answer = confirmSelection(period, state.selection, rules, maxToday ? today : null, siteTimezone);
    if (answer === 'nothingChosen') showAlert(t('stats.tips'), t('stats.noSelection'));
    else if (answer === 'tooLong') showAlert(t('stats.tips'), t('stats.rangeTooLong'));
    else if (answer !== 'future') {
      onChangeMs?.(answer);
      setIsOpen(false);
    }
  };
  const reset = () => {
    const now = formatNowKey(period, siteTimezone);
    select({ start: now, end: null });
    onChangeMs?.(toStatsTimeRange(period, now, null, siteTimezone));
  };

  const trigger = () => {
    if (renderTrigger) return renderTrigger(open);
    if (triggerVariant === 'default') return <PillTrigger label={label} onPress={open} resetText={resetText ?? t('stats.reset')} onReset={reset} />;
    return <PanelTrigger label={label} onPress={open} borderRadius={panelBorderRadius} backgroundColor={panelBackgroundColor} />;
  };

  return (
    <View style={renderTrigger || triggerVariant === 'panel' ? { alignSelf: 'stretch' } : { flexShrink: 1 }}>
      {trigger()}
      <PeriodOverlay
        open={isOpen}
        label={title ?? t('stats.selectDate')}
        placement={placement}
        // A confirmed choice stays, also when the caller keeps its own.
        onClose={() => isOpen && cancel()}
        footer={<ChoiceButtons label={confirmText ?? t('stats.confirm')} onPress={confirm} cancelLabel={cancelText ?? t('stats.cancel')} onCancel={cancel} />}
      >
        <PeriodCalendar
          period={period}
          shown={state.shown}
          onShow={(shown) => setKept({ ...state, shown })}
          selection={state.selection}
          onTap={tap}
          today={today}
          maxToday={maxToday}
          accentColor={accentColor}
          isFitted={placement === 'right'}
        />
      </PeriodOverlay>
    </View>
  );
}

/** The month that shows a day, month or year. */
const toMonth = (key: string) => (key.length === 4 ? `${key}-01` : key.slice(0, 7));
