/*
 * Shows the running strategy of the selected site and lets its parameters be changed and saved.
 * The strategy that was read becomes the form's stored state, and edits and defaults change the
 * form until a save or a reset. The site's system type decides which rows and buttons appear and
 * where presses lead. Periods and the choice of mode have pages of their own.
 */
import { useLocalSearchParams } from 'expo-router';
import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { ListRow } from '@/components/ui/ListRow';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { LoadState } from '@/components/ui/LoadState';
import { Screen } from '@/components/ui/Screen';
import { useNavigateOnce } from '@/hooks/navigation';
import { useForm } from '@/hooks/useForm';
import { useLeaveGuard } from '@/hooks/useLeaveGuard';
import { firstText } from '@/lib/read';
import { firstParam, type RouteParams } from '@/lib/routeParams';
import { toText } from '@/lib/text';
import { findVendor } from '@/models/strategies/vendors';
import { saveStrategy, useCurrentStrategy, useFrontSystemType } from '@/queries/strategies';
import { useReadHere } from '@/queries/useReadHere';
import type { StrategyParam } from '@/services/api/strategy';
import { useSelectedSiteId } from '@/stores/site';
import { StrategyParams } from './StrategyParams';
import { DefaultsButtons } from './DefaultsButtons';
import { useModeDefaults } from './useModeDefaults';
import { useStrategyAction } from './useStrategyAction';
import { readParamList } from './workModeCards';

/**
 * The last resort when neither the running strategy nor the route names a mode.
 */
const SELF_USE_MODE = 'selfUseMode';
/**
 * The code of the parameter that leads to the periods page instead of the value dialog.
 */
const GINLONG_PERIODS = 'ginlong_charge_discharge_schedule';

/** The running work mode with its parameters, for quick changes. */
export function VendorStrategyPage() {
  const { t } = useTranslation();
  const routeParams: RouteParams = useLocalSearchParams();
  const navigate = useNavigateOnce();
  const siteId = useSelectedSiteId();
  const current = useReadHere(useCurrentStrategy(siteId));
  const system = useFrontSystemType(siteId);
  // Empty until the type is known. `openModes` relies on this to tell a known maker from the
  // fallback below.
  const frontSystemType = system.data ?? '';
  // An unknown or unread type is treated as HYX, which hides the defaults buttons and the extra
  // row for periods.
  const vendor = findVendor(frontSystemType) ?? 'HYX';

  // The service may answer that none runs.
  const strategy = current.data && Object.keys(current.data).length > 0 ? current.data : undefined;
  // The running strategy's mode comes first, then the route's `strategyMode`, then its
  // `workModeCode`. Memoized so that the form is given the same object until one of these sources
  // changes. Without a strategy the parameter list is empty.
  const stored = useMemo(
    () => ({
      modeCode: firstText(strategy?.strategyMode, firstParam(routeParams.strategyMode), firstParam(routeParams.workModeCode)) || SELF_USE_MODE,
      modeName: toText(strategy?.strategyModeName),
      params: strategy ? readParamList(strategy) : [],
    }),
    [strategy, routeParams.strategyMode, routeParams.workModeCode],
  );
  // Another mode may have been chosen meanwhile: what was typed for this one must not be saved under it.
  const { values, change, isChanged, reset } = useForm({ of: `${siteId} ${stored.modeCode}`, stored });
  // Leaving is guarded only while the form differs from what is stored.
  useLeaveGuard(isChanged);

  // Takes the form's values as an argument, so `onDone` can later compare them with the form. The
  // schedule flag is sent as 0 whatever the strategy held before.
  const save = useStrategyAction(
    siteId,
    (sent: typeof values) =>
      saveStrategy(siteId, {
        strategyName: toText(strategy?.strategyName) || t('vendors.strategyTemplate'),
        type: 1,
        strategyMode: sent.modeCode,
        paramList: sent.params,
        scheduleEnabled: 0,
      }),
    {
      success: 'common.saveSuccess',
      refusal: 'vendors.saveFailed',
      // Compared by reference: an edit puts a new array into the form, so the same array means
      // that no parameter was touched since sending. Otherwise the form is left alone and stays
      // changed.
      onDone: (_done, sent) => {
        // What was changed meanwhile is yet to be saved.
        if (values.params === sent.params) reset();
      },
    },
  );
  const defaults = useModeDefaults({
    siteId,
    type: 1,
    strategyMode: values.modeCode,
    // Defaults only fill the form here and still need a save, whereas a reset returns the form to
    // its stored state.
    onDefaults: ({ modeCode, modeName, params }) => change({ modeCode, modeName, params }),
    onReset: reset,
  });

  /** The way to a Ginlong site's periods looks like a parameter; it is never saved. */
  const hasOwnEntry = vendor !== 'Ginlong' || values.params.some(({ paramCode }) => paramCode === GINLONG_PERIODS);
  // Returning true tells the parameter list that the press was dealt with, so no dialog opens.
  // This needs both the maker and the code to match; any other parameter returns false and is
  // edited in the dialog.
  const openPeriods = ({ paramCode }: StrategyParam) => {
    if (vendor !== 'Ginlong' || paramCode !== GINLONG_PERIODS) return false;
    navigate('/page/vendors/Ginlong');
    return true;
  };
  // Spreading `false` adds nothing, so `vendor` is left out for an unnamed type and for FOX. With
  // an empty type, `vendor` is 'HYX' by fallback, and passing it on would present that guess as a
  // fact.
  const openModes = () =>
    navigate({
      pathname: '/page/vendors/workMode',
      // A maker that the service hasn't named is left to that page to find out.
      params: { strategyMode: values.modeCode, frontSystemType, ...(frontSystemType !== '' && vendor !== 'FOX' && { vendor }) },
    });

  // Pulling to refresh is offered only while nothing is edited. Saving needs a strategy that was
  // read and no defaults request under way. On a Ginlong site whose parameters lack the periods
  // entry, a separate row opens the same page, so there is one way in and not two.
  return (
    <Screen
      title={t('vendors.quickSetup')}
      {...(!isChanged && current.pull)}
      footer={
        <Button
          label={t(save.isBusy ? 'vendors.saving' : 'common.save')}
          busy={save.isBusy}
          disabled={!save.isBusy && (!strategy || defaults.isBusy)}
          onPress={() => void save.run(values)}
        />
      }
    >
      <LoadState
        // Without the inverter's maker some buttons are missing, no more.
        of={{ ...current, refresh: () => Promise.all([current.refresh(), system.refresh()]) }}
        failureText={t('vendors.fetchCurrentStrategyFailed')}
        isEmpty={!strategy}
        emptyText={t('vendors.fetchCurrentStrategyFailed')}
      >
        <LoadFailedNotice of={current} />
        <Card style={{ padding: 0 }}>
          <ListRow title={t(vendor === 'Ginlong' ? 'vendors.workMode' : 'vendors.currentWorkMode')} value={values.modeName || '-'} onPress={openModes} />
          <StrategyParams params={values.params} onChange={(params) => change({ params })} onOpen={openPeriods} />
          {!hasOwnEntry && <ListRow title={t('vendors.chargeDischargeTimeSetting')} onPress={() => navigate('/page/vendors/Ginlong')} />}
        </Card>
        {vendor !== 'HYX' && <DefaultsButtons defaults={defaults} disabled={save.isBusy} />}
      </LoadState>
    </Screen>
  );
}
