/*
 * Turns the charger's mode into what the user reads and can press below the picture. The snapshot
 * says what the charger reports, and the control says whether a command is under way and what is
 * allowed. A start in progress is handled first, then a switch gives each mode its own block. The
 * start and stop buttons share one press handler, so the choice between starting and stopping is
 * made in the control and not here.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { Card } from '@/components/ui/Card';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Icon } from '@/components/ui/Icon';
import { Text } from '@/components/ui/Text';
import { TextLink } from '@/components/ui/TextLink';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import {
  CHARGING_PILE_STATUS_COLORS,
  getChargingPileMetricValues,
  getChargingPileStartButtonStyle,
  type ChargingPileStatusSnapshot,
} from '@/models/charger/status';
import type { ChargingControl } from './useChargingControl';

const GREY = '#5B6470';

/**
 * In the order of getChargingPileMetricValues, since names and values are paired by index: the
 * value at index 1 is shown as 'voltage'. Reordering one side alone would mislabel the figures.
 */
const metricNames = ['power', 'voltage', 'current', 'energy'];

type Props = { snapshot: ChargingPileStatusSnapshot; control: ChargingControl; isRefreshing: boolean; onRefresh: () => void };

/** What the charger's state means for the user, and what can be done about it. */
export function ModeBlock({ snapshot, control, isRefreshing, onRefresh }: Props) {
  const { t } = useTranslation();
  const say = (key: string, values: Record<string, string> = {}) => t(`device-v2.chargingPileStatus.${key}`, values);
  const { mode, stopReason, lastCommunicationTime } = snapshot;
  // canStart is consulted only for a completed charge and canStop only while charging; isBusy
  // disables either button during a command.
  const { isConnecting, isBusy, canStart, canStop, press, sayConnecting } = control;

  // The start button for idle, connected and completed; its colours and width depend on the mode.
  const start = () => {
    const { backgroundColor, textColor, width } = getChargingPileStartButtonStyle(mode);
    return <ControlButton label={say('startCharging')} color={backgroundColor} textColor={textColor} width={width} disabled={isBusy} onPress={press} />;
  };
  const note = (text: string, color: string) => (
    <Text textAlign="center" color={color}>
      {text}
    </Text>
  );

  // Connecting replaces only the modes a charge can start from. As soon as the snapshot says
  // charging, paused, fault or the like, the switch below takes over, even if isConnecting is
  // still set.
  if (isConnecting && (mode === 'idle' || mode === 'connected' || mode === 'completed')) {
    // The stop button is grey but can be pressed: it calls sayConnecting instead of press, so a
    // tap here does not go through the start and stop handler.
    return (
      <Block>
        <View role="status" style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 }}>
          <CupertinoActivityIndicator color={colors.warning} />
          <View style={{ flexShrink: 1 }}>{note(say('connectingPrompt'), colors.warning)}</View>
        </View>
        <Metrics snapshot={snapshot} />
        <ControlButton label={say('stopCharging')} color={GREY} onPress={sayConnecting} />
      </Block>
    );
  }
  switch (mode) {
    // Connected differs from idle only by the note above the button. The refresh line is put
    // together from three texts, with the link in the middle, and the link is disabled during a
    // refresh so that it cannot be started twice.
    case 'idle':
    case 'connected':
      return (
        <Block>
          {mode === 'connected' && note(say('connected'), colors.good)}
          {start()}
          <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'center' }}>
            <Text kind="label" tone="secondary">
              {say('refreshPrefix')}
            </Text>
            <TextLink label={say(isRefreshing ? 'refreshing' : 'refresh')} disabled={isRefreshing} onPress={onRefresh} />
            <Text kind="label" tone="secondary">
              {say('refreshSuffix')}
            </Text>
          </View>
        </Block>
      );
    // Stopping needs canStop as well as no command in progress; otherwise the button stays visible
    // but disabled.
    case 'charging':
      return (
        <Block>
          <ControlButton label={say('stopCharging')} color={colors.bad} disabled={!canStop || isBusy} onPress={press} />
          <Metrics snapshot={snapshot} />
        </Block>
      );
    // Here the start button is left out unless canStart holds, while idle and connected show it
    // regardless. The reason for the stop appears only if the snapshot has one.
    case 'completed':
      return (
        <Block>
          {canStart && start()}
          {stopReason && note(say('stopReason', { reason: stopReason }), '#B8BEC9')}
          <Metrics snapshot={snapshot} />
        </Block>
      );
    // Paused offers no button, just the state and the figures.
    case 'paused':
      return (
        <Block>
          <Text kind="title" textAlign="center" color={colors.warning}>
            {say('paused')}
          </Text>
          <Metrics snapshot={snapshot} />
        </Block>
      );
    // No figures are shown here, only the time of the last contact, which tells how old the
    // charger's last word is.
    case 'offline':
      return (
        <Block>
          <Icon name="wifi-off" size={36} color={CHARGING_PILE_STATUS_COLORS.offline} />
          <Text strong textAlign="center">
            {say('deviceOffline')}
          </Text>
          {note(say('offlineDescription'), '#B8BEC9')}
          <View style={{ flexDirection: 'row', alignItems: 'center', gap: 6 }}>
            <Icon name="clock-outline" size={16} color={CHARGING_PILE_STATUS_COLORS.offline} />
            <Text kind="label" tone="secondary" figures>
              {say('lastCommunicationTime', { time: lastCommunicationTime })}
            </Text>
          </View>
        </Block>
      );
    case 'unavailable':
      return (
        <Block>
          <Icon name="close-circle" size={36} color={CHARGING_PILE_STATUS_COLORS.unavailable} />
          <Text strong textAlign="center" color={colors.bad}>
            {say('unavailable')}
          </Text>
          {note(say('unavailableDescription'), colors.bad)}
        </Block>
      );
    // Neither a button nor figures: a fault leaves just the message.
    case 'fault':
      return <Block>{note(say('chargingInterrupted'), colors.bad)}</Block>;
    // A missing or unlisted mode draws nothing here; the status pill above still shows.
    default:
      return null;
  }
}

/**
 * Centres the parts of each mode with the same spacing.
 */
const Block = ({ children }: { children: ReactNode }) => <View style={{ alignItems: 'center', gap: 14 }}>{children}</View>;

type ButtonProps = { label: string; color: string; textColor?: string; width?: number; disabled?: boolean; onPress: () => void };

/**
 * The width is a minimum, so a long translation widens the button instead of being cut to 148.
 * With disabled left out, as for the grey stop button, it can be pressed.
 */
const ControlButton = ({ label, color, textColor = colors.text, width = 148, disabled, onPress }: ButtonProps) => (
  <Touchable
    label={label}
    disabled={disabled}
    onPress={onPress}
    style={{ height: 44, minWidth: width, paddingHorizontal: 20, borderRadius: 22, alignItems: 'center', backgroundColor: color }}
  >
    <Text strong color={textColor}>
      {label}
    </Text>
  </Touchable>
);

/**
 * The charger's figures side by side. Four columns of at least 20% take 80% of the row, and
 * flexGrow hands out the rest, so a long value can claim more room than a short one.
 */
function Metrics({ snapshot }: { snapshot: ChargingPileStatusSnapshot }) {
  const { t } = useTranslation();
  return (
    <Card style={{ alignSelf: 'stretch', flexDirection: 'row', paddingHorizontal: 8 }}>
      {getChargingPileMetricValues(snapshot).map((value, index) => (
        <View key={metricNames[index]} style={{ flexGrow: 1, minWidth: '20%', alignItems: 'center', gap: 4 }}>
          <Text kind="caption" tone="secondary">
            {t(`device-v2.chargingPileStatus.metrics.${metricNames[index]}`)}
          </Text>
          <Text kind="label" strong figures textAlign="center">
            {value}
          </Text>
        </View>
      ))}
    </Card>
  );
}
