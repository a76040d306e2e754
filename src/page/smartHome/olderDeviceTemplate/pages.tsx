/*
 * Wraps three pieces of the older device template in screens of their own, each with a translated
 * title. Only the history page takes anything from the address; the other two render their piece
 * without props.
 */
import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Screen } from '@/components/ui/Screen';
import { firstParam, type RouteParams } from '@/lib/routeParams';
import { DeviceDetailTemplate } from './DeviceDetailTemplate';
import { HistoryCard } from './HistoryCard';
import { PowerButton } from './PowerButton';

/** Nothing in the app opens these addresses; they show the older template's pieces by themselves. */
export function DeviceDetailTemplatePage() {
  const { t } = useTranslation('smartHome');
  return (
    <Screen title={t('设备详情')} scroll={false}>
      <DeviceDetailTemplate />
    </Screen>
  );
}

export function HistoryCardPage() {
  const { t } = useTranslation('smartHome');
  // A parameter repeated in the address arrives as an array, so each goes through firstParam
  // before the card gets it.
  const { homeId, deviceId }: RouteParams = useLocalSearchParams();
  return (
    <Screen title={t('告警记录')}>
      <HistoryCard homeId={firstParam(homeId)} deviceId={firstParam(deviceId)} mt={0} />
    </Screen>
  );
}

export function PowerButtonPage() {
  const { t } = useTranslation('smartHome');
  // The screen doesn't scroll, so the flex box below can fill it and centre the button.
  return (
    <Screen title={t('开关')} scroll={false}>
      <View style={{ flex: 1, alignItems: 'center', justifyContent: 'center' }}>
        <PowerButton />
      </View>
    </Screen>
  );
}
