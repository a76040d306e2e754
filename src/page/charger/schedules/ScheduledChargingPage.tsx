import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Icon } from '@/components/ui/Icon';
import { IconButton } from '@/components/ui/IconButton';
import { LoadState } from '@/components/ui/LoadState';
import { Screen } from '@/components/ui/Screen';
import { SwipeRow } from '@/components/ui/SwipeRow';
import { Switch } from '@/components/ui/Switch';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { useDebounced } from '@/hooks/navigation';
import { useAction } from '@/hooks/useAction';
import { useTextParams } from '@/hooks/useTextParams';
import { colors } from '@/lib/colors';
import { firstText } from '@/lib/read';
import { toText } from '@/lib/text';
import {
  getChargingRuleId,
  getScheduleTimeLabel,
  toChargingSchedule,
  toScheduledRuleInitialValues,
  type ChargingScheduleListItem,
} from '@/models/charger/schedules';
import { deleteChargingRule, switchChargingRule, useChargingSchedules } from '@/queries/charger';
import { useSiteClock } from '@/queries/sites';
import { useSelectedSiteId } from '@/stores/site';
import { showToast } from '@/stores/toast';
import { ScheduleTimeRange } from './ScheduleTimeRange';
import { useOverlapQuestion } from './useOverlapQuestion';

const EDITOR = '/page/devices-v2/devices/chargingPile/pages/scheduledCharging/add';

/** When the car is charged by itself. */
export function ScheduledChargingPage() {
  const { t } = useTranslation();
  const params = useTextParams<'deviceId' | 'homeId'>();
  const charger = { deviceId: toText(params.deviceId), siteId: toText(params.homeId) };
  const { zone } = useSiteClock(firstText(charger.siteId, useSelectedSiteId()));
  const route = { deviceId: charger.deviceId, homeId: charger.siteId };
  const navigate = useDebounced();
  const schedules = useChargingSchedules(charger.deviceId);
  const rules = (schedules.data ?? []).map(toChargingSchedule);
  const [openedId, setOpenedId] = useState<string | null>(null);

  /** Also read on another page, so it names what failed. */
  const failureText = `${t('device-v2.chargingPileFeatures.scheduledCharging.title')}: ${t('common.operationFailed')}`;
  const switching = useAction((id: string, isOn: boolean) => switchChargingRule(charger, id, isOn), {
    of: charger.deviceId,
    failureText,
  });
  const removal = useAction((id: string) => deleteChargingRule(charger, id), {
    of: charger.deviceId,
    onDone: () => showToast(t('common.deleteSuccess'), { type: 'success', duration: 1600 }),
    failureText,
  });

  const askAboutOverlap = useOverlapQuestion(schedules.data ?? [], zone);
  function switchRule({ id, enabled }: ChargingScheduleListItem) {
    const stored = schedules.data?.find((rule) => getChargingRuleId(rule) === id);
    const turn = () => void switching.run(id, !enabled);
    if (enabled || !stored) turn();
    else askAboutOverlap(toScheduledRuleInitialValues(stored), id, turn);
  }

  return (
    <Screen
      title={t('device-v2.chargingPileFeatures.scheduledCharging.title')}
      rightSlot={
        <IconButton icon="plus" size={28} label={t('device-v2.chargingPileSchedules.addTitle')} onPress={() => navigate({ pathname: EDITOR, params: route })} />
      }
      {...(!schedules.isOff && schedules.pull)}
    >
      <LoadState
        of={schedules}
        isEmpty={rules.length === 0}
        emptyText={t('device-v2.chargingPileSchedules.emptyRules')}
        failureText={t('common.operationFailed')}
      >
        {rules.map((rule, index) => (
          <SwipeRow
            key={rule.id || index}
            rowId={rule.id}
            name={`${rule.weekday}, ${getScheduleTimeLabel(rule, t)}`}
            openedId={openedId}
            setOpenedId={setOpenedId}
            actionWidth={88}
            actions={rule.id ? [{ text: t('common.delete'), bg: '#E2445C', onPress: () => void removal.run(rule.id) }] : []}
          >
            <RuleCard
              rule={rule}
              isBusy={switching.isBusy}
              onPress={() => navigate({ pathname: EDITOR, params: { ...route, mode: 'edit', scheduleId: rule.id } })}
              onSwitch={() => switchRule(rule)}
            />
          </SwipeRow>
        ))}
      </LoadState>
    </Screen>
  );
}

/** Without its id, which the service gives, a rule can only be looked at. */
type CardProps = { rule: ChargingScheduleListItem; isBusy: boolean; onPress: () => void; onSwitch: () => void };

function RuleCard({ rule, isBusy, onPress, onSwitch }: CardProps) {
  const { t } = useTranslation();
  const time = getScheduleTimeLabel(rule, t);
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', borderRadius: 16, backgroundColor: colors.sheet }}>
      <Touchable disabled={!rule.id} onPress={onPress} style={{ flex: 1, gap: 8, padding: 16 }}>
        <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
          <Icon name="calendar" size={18} color={colors.accent} />
          <Text kind="label" flex={1}>
            {rule.weekday}
          </Text>
        </View>
        <ScheduleTimeRange time={time} crossDay={rule.crossDay} />
        <Text kind="caption" tone="secondary">
          {rule.repeat}
        </Text>
      </Touchable>
      <View style={{ paddingRight: 16 }}>
        <Switch label={`${rule.weekday}, ${time}`} value={rule.enabled} disabled={isBusy || !rule.id} onChange={onSwitch} />
      </View>
    </View>
  );
}
