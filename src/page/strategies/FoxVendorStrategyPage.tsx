/*
 * Lists the site's work modes as cards and adds one for the schedule. A press goes through open,
 * which reports an error, leads to the page of a global strategy or switches the mode at once. The
 * maker of the inverter is worked out from the route or, failing that, from a query; cards that
 * depend on it wait until that is settled. Peak shaving has its own settings sheet, opened by the
 * gear on its card.
 */
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { StatusPill } from '@/components/devicePage/StatusPill';
import { IconButton } from '@/components/ui/IconButton';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { LoadState } from '@/components/ui/LoadState';
import { Screen } from '@/components/ui/Screen';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useDebounced } from '@/hooks/navigation';
import { colors } from '@/lib/colors';
import { firstText } from '@/lib/read';
import { firstParam, type RouteParams } from '@/lib/routeParams';
import { findVendor, parseVendor } from '@/models/strategies/vendors';
import { switchStrategy, useFrontSystemType, useStrategies } from '@/queries/strategies';
import type { VendorStrategy } from '@/services/api/strategy';
import { showAlert } from '@/stores/events';
import { useSelectedSiteId } from '@/stores/site';
import { PeakShavingSheet } from './PeakShavingSheet';
import { getScheduleRoute } from './scheduleRoute';
import { useStrategyAction } from './useStrategyAction';
import { OTHER_DOT, PEAK_SHAVING, toWorkModeCards, type WorkModeCard } from './workModeCards';

/** The work modes of the site's inverter: one runs, a press switches to another. */
export function FoxVendorStrategyPage() {
  const siteId = useSelectedSiteId();
  // The key mounts the page anew for another site, so an open sheet or other state of the former
  // one is not carried over.
  return <WorkModes key={siteId} siteId={siteId} />;
}

function WorkModes({ siteId }: { siteId: string }) {
  const { t } = useTranslation();
  const params: RouteParams = useLocalSearchParams();
  const navigate = useDebounced();
  // Apart from navigate, so the schedule and the global page don't share one debounce.
  const navigateToSchedule = useDebounced();
  const strategies = useStrategies(siteId);
  const cards = toWorkModeCards(strategies.data ?? []);
  // The strategy whose settings are open; null keeps the sheet closed.
  const [peakShaving, setPeakShaving] = useState<VendorStrategy | null>(null);

  // The home tab opens this page without naming the maker of the inverter.
  const namedVendor = parseVendor(firstText(firstParam(params.vendor), firstParam(params.factoryCode), firstParam(params.brand)));
  const namedSystem = firstText(firstParam(params.frontSystemType));
  // The system type is asked for only when the route names neither maker nor system.
  const system = useFrontSystemType(siteId, !namedVendor && !namedSystem);
  const frontSystemType = namedSystem || (system.data ?? '');
  // A failed query counts as settled too: it leaves 'loading', so the cards are not locked for
  // good and the fallback below applies.
  const isVendorKnown = Boolean(namedVendor || namedSystem) || system.state !== 'loading';
  // The maker in the route wins, then the one found by system type. FOX also stands here while the
  // query is still running, which is why isVendorKnown guards the cards that pass the maker or
  // system on.
  const vendor = namedVendor ?? findVendor(frontSystemType) ?? 'FOX';

  const switching = useStrategyAction(
    siteId,
    async (strategyMode: string) => {
      // Noted before the request: pressing the mode that already runs still sends the switch, but
      // no success message follows.
      const isSame = cards.some((card) => card.isActive && card.strategyMode === strategyMode);
      await switchStrategy(siteId, strategyMode);
      return isSame;
    },
    {
      refusal: 'vendors.switchFailed',
      onDone: (isSame) => {
        if (!isSame) showAlert(t('common.tips'), t('vendors.enableSuccess'));
      },
    },
  );

  // The order matters: a card without a mode code ends in the error, even if it is global. A
  // global strategy is not switched here but handed to its page, as JSON because it travels as a
  // route parameter. What remains is switched directly.
  function open(card: WorkModeCard) {
    if (!card.strategyMode) showAlert(t('common.error'), t('vendors.workModeCodeNotMatched'));
    else if (card.isGlobal)
      navigate({ pathname: '/page/vendors/global', params: { strategy: JSON.stringify(card.strategy), frontSystemType, homeId: siteId } });
    else void switching.run(card.strategyMode);
  }

  function openSchedule() {
    // A mode named in the route goes before the active card; with neither, the text is left for
    // firstText to settle.
    const running = firstText(firstParam(params.strategyMode), cards.find(({ isActive }) => isActive)?.strategyMode);
    navigateToSchedule(getScheduleRoute(vendor, running, frontSystemType));
  }

  // Whoever came from the quick set-up of a Ginlong site finds the periods there.
  const hasSchedule = !(vendor === 'Ginlong' && namedVendor);
  // A Ginlong site known only by its system type keeps the schedule card, since hasSchedule also
  // asks for a maker named in the route. During a switch all cards are disabled, so a second one
  // can't be started from them.
  return (
    <Screen title={t('vendors.workMode')} {...strategies.pull}>
      <LoadState of={strategies} isEmpty={cards.length === 0} emptyText={t('common.noData')}>
        <LoadFailedNotice of={strategies} />
        {cards.map((card) => (
          <ModeCard
            key={card.key}
            title={card.title}
            desc={card.desc}
            dotColor={card.dotColor}
            isActive={card.isActive}
            disabled={switching.isBusy || (card.isGlobal && !isVendorKnown)}
            onPress={() => open(card)}
            onOpenSettings={card.strategyMode === PEAK_SHAVING ? () => setPeakShaving(card.strategy) : undefined}
          />
        ))}
        {hasSchedule && (
          <>
            <Text role="heading" aria-level={2} strong>
              {t('vendors.advancedSettings')}
            </Text>
            <ModeCard
              title={t('vendors.scheduleMode')}
              desc={t('vendors.scheduleModeDesc')}
              dotColor={OTHER_DOT}
              disabled={switching.isBusy || !isVendorKnown}
              onPress={openSchedule}
            />
          </>
        )}
      </LoadState>
      <PeakShavingSheet siteId={siteId} strategy={peakShaving} onClose={() => setPeakShaving(null)} />
    </Screen>
  );
}

type CardProps = {
  title: string;
  desc: string;
  dotColor: string;
  /**
   * Left out by the schedule card, which is a way to another page and never shows as running.
   */
  isActive?: boolean;
  disabled: boolean;
  onPress: () => void;
  /**
   * The gear appears only if this is given, here for peak shaving.
   */
  onOpenSettings?: () => void;
};

/**
 * The gear stands beside the pressable area, not inside it, so opening the settings does not
 * switch the mode. It also stays usable while the card is disabled.
 */
function ModeCard({ title, desc, dotColor, isActive = false, disabled, onPress, onOpenSettings }: CardProps) {
  const { t } = useTranslation();
  // Null leaves the pill out altogether.
  const state = isActive ? t('strategy.enabled') : null;
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', borderRadius: 16, backgroundColor: colors.card }}>
      <Touchable aria-current={isActive} disabled={disabled} onPress={onPress} style={{ flex: 1, gap: 6, padding: 16 }}>
        <View style={{ flexDirection: 'row', alignItems: 'center', gap: 10 }}>
          <View style={{ width: 10, height: 10, borderRadius: 5, backgroundColor: dotColor }} />
          <Text strong numberOfLines={1} flex={1}>
            {title}
          </Text>
          {state && <StatusPill text={state} color={colors.good} />}
        </View>
        {desc ? (
          <Text kind="label" tone="secondary">
            {desc}
          </Text>
        ) : null}
      </Touchable>
      {onOpenSettings && (
        <View style={{ paddingRight: 16 }}>
          <IconButton icon="cog" label={`${title}, ${t('settings.title')}`} onPress={onOpenSettings} />
        </View>
      )}
    </View>
  );
}
