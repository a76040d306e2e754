/*
 * Lists the strategies of a panel as a radio group and switches to another one after a
 * confirmation. A press goes from the row to `ask`, from there to the confirmation dialog, and
 * only its callback starts the switch through `useStrategySwitch`. Which row is marked follows
 * from the strategies that were read, not from the press, so the mark moves only when the data
 * says so. Online state, a running switch and a running refresh together decide whether rows can
 * be pressed.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { RefreshControl, ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { PanelCard } from '@/components/panel/PanelCard';
import { PanelRequestState } from '@/components/panel/PanelRequestState';
import { AppHeader } from '@/components/ui/AppHeader';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Icon } from '@/components/ui/Icon';
import { LoadFailedNotice } from '@/components/ui/LoadFailedNotice';
import { PageBackground } from '@/components/ui/PageBackground';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { toDeviceDisplayText } from '@/lib/displayText';
import { toText } from '@/lib/text';
import { getPanelStatus, getStrategyId, isRunning, type PanelStrategy } from '@/models/panel/panel';
import { refreshPanel, usePanelIndicators, usePanelStrategies } from '@/queries/panel';
import { usePull } from '@/queries/useLiveQuery';
import { showConfirm } from '@/stores/events';
import { usePanelRoute } from './usePanelRoute';
import { useStrategySwitch } from './useStrategySwitch';

const RUNNING = '#3B88F4';

/** The strategies that the panel can follow; one runs, another one can be chosen while the panel is online. */
export function SmartPanelStrategyScreen() {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  const panel = usePanelRoute();
  const strategies = usePanelStrategies(panel);
  const indicators = usePanelIndicators(panel);
  const pull = usePull(() => refreshPanel(panel));
  // The strategy asked for last; it only places the spinner. It isn't cleared after a switch,
  // which is why it is read together with `change.isBusy`.
  const [chosenId, setChosenId] = useState<number | null>(null);
  // Stricter than the overview tab, which only rules out 'offline': here the status must be known
  // as 'online', so nothing can be chosen before the indicators have arrived.
  const isOnline = getPanelStatus(indicators.data) === 'online';
  const change = useStrategySwitch(panel);
  // Without data the list is empty, and the request state is told so instead of getting rows.
  const list = strategies.data ?? [];

  // Asks before switching. A strategy without a usable id can't be named to the panel, so it ends
  // here; its row is disabled for the same reason.
  function ask(strategy: PanelStrategy) {
    const id = getStrategyId(strategy);
    if (id === null) return;
    // Runs as the dialog's callback, not during the press. The id is set before the switch starts,
    // so the spinner stands in the right row as soon as the switch is busy.
    const start = () => {
      setChosenId(id);
      void change.run(id);
    };
    const message = t('device-v2.smartPanel.v2.confirmSwitchMessage', { name: toDeviceDisplayText(strategy.strategyName) });
    showConfirm(t('device-v2.smartPanel.v2.confirmSwitchTitle'), message, start, undefined, t('confirm'), t('cancel'));
  }

  // Refresh and switch keep out of each other's way: pulling is off while a switch is busy, and
  // the rows are disabled while a pull refreshes. The index in the row's key keeps keys unique
  // even if an id occurs twice: id 3 at the first two places gives '3 0' and '3 1'.
  return (
    <PageBackground>
      <AppHeader title={t('device-v2.smartPanel.v2.switchStrategy')} />
      <ScrollView
        refreshControl={<RefreshControl {...pull} enabled={!change.isBusy} tintColor={colors.accent} />}
        contentContainerStyle={{ gap: 12, padding: 16, paddingBottom: bottom + 24 }}
      >
        {/* Without it nobody would know why nothing can be chosen. */}
        {indicators.state === 'failed' && list.length > 0 && <LoadFailedNotice of={indicators} />}
        <PanelRequestState query={strategies} empty={list.length === 0} minHeight={360}>
          <View role="radiogroup" aria-label={t('device-v2.smartPanel.v2.switchStrategy')} style={{ gap: 12 }}>
            {list.map((strategy, index) => (
              <StrategyRow
                key={`${toText(strategy.strategyId)} ${index}`}
                strategy={strategy}
                isDisabled={!isOnline || change.isBusy || pull.refreshing || getStrategyId(strategy) === null}
                isSwitching={change.isBusy && getStrategyId(strategy) === chosenId}
                onPress={() => ask(strategy)}
              />
            ))}
          </View>
        </PanelRequestState>
      </ScrollView>
    </PageBackground>
  );
}

type RowProps = { strategy: PanelStrategy; isDisabled: boolean; isSwitching: boolean; onPress: () => void };

/**
 * One strategy as a radio button. The press is guarded twice: `disabled` stops rows that can't be
 * chosen, and the handler itself ignores the running row, which stays enabled. The spinner follows
 * `isSwitching` and the check mark `isOn`, so during a switch the old row can keep its mark while
 * the new one spins.
 */
function StrategyRow({ strategy, isDisabled, isSwitching, onPress }: RowProps) {
  const isOn = isRunning(strategy);
  const name = toDeviceDisplayText(strategy.strategyName);
  // An empty description leaves out its line altogether, so the name alone is centred in the row.
  const description = toText(strategy.strategyDesc);
  return (
    <PanelCard>
      <Touchable
        role="radio"
        aria-checked={isOn}
        // The running one is never dimmed, and a press on it changes nothing.
        disabled={isDisabled && !isOn}
        onPress={() => !isOn && onPress()}
        style={{
          minHeight: 82,
          flexDirection: 'row',
          alignItems: 'center',
          justifyContent: 'flex-start',
          gap: 12,
          padding: 16,
          borderRadius: 16,
          borderWidth: 1,
          borderColor: isOn ? RUNNING : 'transparent',
          backgroundColor: isOn ? 'rgba(59,136,244,0.08)' : 'transparent',
        }}
      >
        <View style={{ width: 8, height: 8, borderRadius: 4, backgroundColor: isOn ? RUNNING : colors.quiet }} />
        <View style={{ flex: 1, gap: 4 }}>
          <Text strong>{name}</Text>
          {description ? (
            <Text kind="caption" tone="secondary">
              {description}
            </Text>
          ) : null}
        </View>
        {isSwitching && <CupertinoActivityIndicator color={RUNNING} />}
        {isOn && (
          <View
            style={{
              position: 'absolute',
              top: 0,
              right: 0,
              width: 26,
              height: 26,
              borderTopRightRadius: 15,
              borderBottomLeftRadius: 12,
              alignItems: 'center',
              justifyContent: 'center',
              backgroundColor: RUNNING,
            }}
          >
            <Icon name="check" size={16} />
          </View>
        )}
      </Touchable>
    </PanelCard>
  );
}
