/*
 * Edits a strategy record that arrives as text in the route and saves it for one site. The parsed
 * record fills a form, and parameter edits, restored defaults and chosen weekdays all flow into
 * that form's values. Beside them `saved` keeps what was last sent, and the leave guard compares
 * the two. Two actions share `store`: one sends the form as it stands, the other sends it with the
 * weekdays replaced by those ticked in the sheet.
 */
import { useLocalSearchParams } from 'expo-router';
import { useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { LoadFailure } from '@/components/ui/LoadFailure';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { useForm } from '@/hooks/useForm';
import { useLeaveGuard } from '@/hooks/useLeaveGuard';
import { firstText, parseRecord, readNumber } from '@/lib/read';
import { firstParam, type RouteParams } from '@/lib/routeParams';
import { toText } from '@/lib/text';
import { toggled } from '@/lib/toggled';
import { HYX_SYSTEM } from '@/models/strategies/vendors';
import { readCurrentStrategy, saveStrategy, type ModeDefaults } from '@/queries/strategies';
import type { VendorStrategy } from '@/services/api/strategy';
import { useSelectedSiteId } from '@/stores/site';
import { formatCycleDay, parseCycleDay } from './weekdays';
import { RepeatWeeklySection, type WeekdayOption } from './RepeatWeeklySection';
import { StrategyParams } from './StrategyParams';
import { DefaultsButtons } from './DefaultsButtons';
import { useModeDefaults } from './useModeDefaults';
import { useStrategyAction } from './useStrategyAction';
import { readParamList } from './workModeCards';

/**
 * Stands in as the mode code where the record carries none.
 */
const GLOBAL_MODE = 'fox_global';
/**
 * The order matters: a day's number is its position plus one, so reordering these names would
 * change the numbers that are sent. The names also complete the translation keys, as in
 * `vendors.monday`.
 */
const weekdays = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday'];

/** What holds in every work mode, and on HYX sites the days on which it repeats. */
export function GlobalStrategyPage() {
  const { t } = useTranslation();
  const routeParams: RouteParams = useLocalSearchParams();
  const payload = firstParam(routeParams.strategy);
  // Memoized on the route's text, so the record keeps its identity between renders. The memos for
  // `params` and `days` below depend on that identity and would otherwise be rebuilt on each
  // render.
  const strategy = useMemo(() => parseRecord(payload) as VendorStrategy, [payload]);
  // A record without a single key counts as unreadable: the page then shows the failure text and
  // offers no save button.
  const isValid = Object.keys(strategy).length > 0;
  const selectedId = useSelectedSiteId();
  // A site named by the route goes before the one selected in the app.
  const siteId = firstText(firstParam(routeParams.homeId), selectedId);
  /** Elsewhere the days show nowhere, and are sent as they came. */
  const hasDays = firstParam(routeParams.frontSystemType) === HYX_SYSTEM;

  const { values, change } = useForm({
    of: payload,
    stored: {
      modeCode: toText(strategy.strategyMode) || GLOBAL_MODE,
      modeName: toText(strategy.strategyModeName) || t('vendors.globalSetting'),
      params: useMemo(() => readParamList(strategy), [strategy]),
      days: useMemo(() => parseCycleDay(strategy.cycleDay), [strategy]),
    },
  });
  /** What the service holds by now; the route's record stays as it was. */
  const [saved, setSaved] = useState(values);
  // Both sides are compared as text, so a value that is typed back to what was saved no longer
  // holds the user on the page.
  useLeaveGuard(JSON.stringify(values) !== JSON.stringify(saved));

  const store = async (sent: typeof values) => {
    // Others may have switched the schedule since the work modes were read.
    const current = await readCurrentStrategy(siteId).catch(() => null);
    // A failed read gives null and falls back to the flag from the route. With `??` a 0 from the
    // service still wins: if the service says 0 and the route says 1, 0 is sent.
    const scheduleEnabled = readNumber(current?.globalStrategy?.scheduleEnabled) ?? strategy.scheduleEnabled;
    await saveStrategy(siteId, {
      strategyName: toText(strategy.strategyName) || t('vendors.strategyTemplate'),
      strategyMode: sent.modeCode,
      type: 0,
      paramList: sent.params,
      scheduleEnabled: scheduleEnabled === 1 ? 1 : 0,
      cycleDay: formatCycleDay(sent.days),
    });
    // Hands back exactly what was sent, so that `saved` is set to that and not to a form that may
    // have been edited in the meantime.
    return sent;
  };
  const texts = { success: 'common.saveSuccess', refusal: 'vendors.saveFailed' };
  const save = useStrategyAction(siteId, store, { ...texts, onDone: setSaved });

  // Null means the day sheet is closed; an array, even an empty one, means it is open with these
  // days ticked. The form's own days stay untouched until the ticks are saved.
  const [ticked, setTicked] = useState<number[] | null>(null);
  // Sends the whole form with only the days replaced, so parameter edits that were not yet saved
  // go along with it.
  const saveDays = useStrategyAction(siteId, (days: number[]) => store({ ...values, days }), {
    ...texts,
    onDone: (sent) => {
      // Only the days are written back to the form, which keeps parameters edited while the
      // request ran. `saved` takes the full set that was sent, so such later edits still count as
      // unsaved.
      change({ days: sent.days });
      setSaved(sent);
      setTicked(null);
    },
  });
  // Ticks are frozen while the days are being saved, so the sheet keeps showing what was sent.
  // `days &&` leaves a closed sheet closed.
  const toggleDay = (day: number) => saveDays.isBusy || setTicked((days) => days && toggled(days, day));

  const toSettings = ({ modeCode, modeName, params }: ModeDefaults) => ({ modeCode, modeName: modeName || t('vendors.globalSetting'), params });
  const defaults = useModeDefaults({
    siteId,
    type: 0,
    strategyMode: values.modeCode,
    // Defaults that are merely shown change the form alone; they still have to be saved.
    onDefaults: (shown) => change(toSettings(shown)),
    // A reset moves `saved` along with the restored settings, if there are any. The days are
    // cleared in the form only: if `saved` holds [1, 3], the form's [] differs from it and the
    // page counts as changed.
    onReset: (restored) => {
      if (hasDays) change({ days: [] });
      if (restored) setSaved((held) => ({ ...held, ...toSettings(restored) }));
    },
  });

  // The index starts at 0 and the day numbers at 1: Wednesday has index 2 and key 3.
  const options: WeekdayOption[] = weekdays.map((name, index) => ({ key: index + 1, label: t(`vendors.${name}`) }));
  // Filters the options and not the chosen days, so the names come out Monday first whatever the
  // order of ticking: days [3, 1] read as Monday, then Wednesday. Without days the text is empty
  // and '--' is shown.
  const repeatText = options
    .filter(({ key }) => values.days.includes(key))
    .map(({ label }) => label)
    .join('、');
  // During its own save the button is busy but not disabled; the other conditions disable it only
  // while no such save runs. The day sheet's confirmation likewise does nothing without a site.
  return (
    <Screen
      title={t('vendors.globalStrategySettings')}
      footer={
        isValid && (
          <Button
            label={t(save.isBusy ? 'vendors.saving' : 'common.save')}
            busy={save.isBusy}
            disabled={!save.isBusy && (defaults.isBusy || saveDays.isBusy || !siteId)}
            onPress={() => void save.run(values)}
          />
        )
      }
    >
      {isValid ? (
        <>
          <Card style={{ paddingHorizontal: 0, gap: 8 }}>
            <Text role="heading" aria-level={2} strong paddingHorizontal={16}>
              {values.modeName}
            </Text>
            <StrategyParams params={values.params} onChange={(params) => change({ params })} />
          </Card>
          {hasDays && (
            <RepeatWeeklySection
              title={t('vendors.repeatWeekly')}
              repeatText={repeatText || '--'}
              weekOptions={options}
              tempSelectedDays={ticked ?? []}
              repeatSheetOpen={ticked !== null}
              cancelText={t('common.cancel')}
              confirmText={t('common.confirm')}
              onOpenRepeatSheet={() => setTicked(values.days)}
              onCancelRepeat={() => setTicked(null)}
              onConfirmRepeat={() => ticked && siteId && void saveDays.run(ticked)}
              onToggleTempDay={toggleDay}
              onRepeatSheetOpenChange={(isOpen) => !isOpen && setTicked(null)}
            />
          )}
          <DefaultsButtons defaults={defaults} disabled={save.isBusy} />
        </>
      ) : (
        <LoadFailure text={t('vendors.invalidGlobalStrategyData')} />
      )}
    </Screen>
  );
}
