/*
 * Draws the body of a charger card for a given mode. A session that runs, is paused or has ended
 * gets tiles with its figures; the other modes get a coloured panel with an icon and a text. The
 * snapshot may be missing, as the mode can come from elsewhere; the tiles then show the
 * placeholder.
 */
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { GradientMaterialIcon } from '@/components/energyCard/GradientMaterialIcon';
import { Icon, type IconName } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { getChargingPileDurationParts, type ChargingPileMode, type ChargingPileStatusSnapshot } from '@/models/charger/status';

/**
 * Leaves out the modes that show figures. A mode added to ChargingPileMode fails to compile at the
 * table below until it gets a panel or is excluded here.
 */
type PanelMode = Exclude<ChargingPileMode, 'charging' | 'paused' | 'completed'>;
type Panel = { color: string; icon: IconName; title: string; description: string };

/**
 * Titles and descriptions are translation keys, translated at render, so that the table can stand
 * outside the component. Colours must be six-digit hex, because the panel appends two digits of
 * opacity to them: '#FF5A52' becomes '#FF5A522E' for the border, about 18 percent, and '#FF5A5210'
 * for the background, about 6 percent.
 */
const panels: Record<PanelMode, Panel> = {
  fault: {
    color: '#FF5A52',
    icon: 'alert-circle-outline',
    title: 'device-v2.energyOverview.chargingFault',
    description: 'device-v2.energyOverview.chargingFaultDescription',
  },
  offline: {
    color: '#8A949F',
    icon: 'wifi-off',
    title: 'device-v2.energyOverview.chargingOffline',
    description: 'device-v2.energyOverview.chargingOfflineDescription',
  },
  unavailable: {
    color: colors.bad,
    icon: 'alert-octagon-outline',
    title: 'device-v2.chargingPileStatus.unavailable',
    description: 'device-v2.chargingPileStatus.unavailableDescription',
  },
  connected: {
    color: '#FFCE00',
    icon: 'check-circle-outline',
    title: 'device-v2.chargingPileStatus.connected',
    description: 'device-v2.chargingPileStatus.connectorConnected',
  },
  idle: {
    color: '#FCBE4A',
    icon: 'power-plug-off-outline',
    title: 'device-v2.energyOverview.chargingReady',
    description: 'device-v2.energyOverview.chargingReadyDescription',
  },
};

type Props = { mode: ChargingPileMode; snapshot?: ChargingPileStatusSnapshot };

/** The figures of a charging session, or what keeps one from starting. */
export function ChargerState({ mode, snapshot }: Props) {
  const { t } = useTranslation();
  // This check also narrows the type: after it, `mode` is sure to have an entry in `panels`. It
  // must name the same modes that PanelMode excludes.
  if (mode === 'charging' || mode === 'paused' || mode === 'completed') {
    // Without a duration the value stays empty instead of becoming a text with 'undefined' in it.
    // A completed session drops the power tile and keeps energy and duration.
    const duration = getChargingPileDurationParts(snapshot?.chargingMinute);
    return (
      <View style={{ flexDirection: 'row', justifyContent: 'center', gap: 13, paddingVertical: 7 }}>
        {mode !== 'completed' && <Metric icon="car-battery" label={t('device-v2.energyOverview.chargingPower')} value={snapshot?.metrics.power} />}
        <Metric icon="lightning-bolt-circle" label={t('device-v2.energyOverview.chargedEnergy')} value={snapshot?.metrics.energy} />
        <Metric icon="clock-outline" label={t('device-v2.energyOverview.chargedDuration')} value={duration && `${duration.hours}:${duration.minutes}`} />
      </View>
    );
  }

  const { color, icon, title, description } = panels[mode];
  // The stop reason replaces the general description for a fault only; in other modes a reason in
  // the snapshot isn't shown.
  const reason = mode === 'fault' ? snapshot?.stopReason : undefined;
  return (
    <View
      style={{
        minHeight: 84,
        flexDirection: 'row',
        alignItems: 'center',
        gap: 13,
        padding: 13,
        borderRadius: 12,
        borderWidth: 1,
        borderColor: `${color}2E`,
        backgroundColor: `${color}10`,
      }}
    >
      <Icon name={icon} size={30} color={color} />
      <View style={{ flex: 1, gap: 3 }}>
        <Text strong kind="label">
          {t(title)}
        </Text>
        <Text fontSize={12} lineHeight={17} color="#8F99A6">
          {reason ?? t(description)}
        </Text>
      </View>
    </View>
  );
}

/**
 * Three tiles of 92 with two gaps of 13 need 302, so flexShrink lets them narrow on a small card.
 * Null, undefined and empty text all show the placeholder, but a text of '0' is shown.
 */
function Metric({ icon, label, value }: { icon: IconName; label: string; value?: string | null }) {
  return (
    <View
      style={{
        width: 92,
        minHeight: 92,
        flexShrink: 1,
        alignItems: 'center',
        justifyContent: 'center',
        gap: 5,
        padding: 5,
        borderRadius: 12,
        borderWidth: 1,
        borderColor: 'rgba(255,255,255,0.045)',
        backgroundColor: 'rgba(255,255,255,0.045)',
      }}
    >
      <GradientMaterialIcon name={icon} size={22} />
      <Text fontSize={11} lineHeight={13} color="#8F99A6" textAlign="center" numberOfLines={2}>
        {label}
      </Text>
      <Text strong figures fontSize={15} lineHeight={17} textAlign="center" numberOfLines={2}>
        {value || DEVICE_EMPTY_TEXT}
      </Text>
    </View>
  );
}
