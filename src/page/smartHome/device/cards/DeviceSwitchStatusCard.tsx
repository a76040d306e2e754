import { View } from 'react-native';
import { getPillBackgroundColor } from '@/components/devicePage/StatusPill';
import { Card } from '@/components/ui/Card';
import { CupertinoActivityIndicator } from '@/components/ui/CupertinoActivityIndicator';
import { Text } from '@/components/ui/Text';
import { Touchable } from '@/components/ui/Touchable';
import { colors } from '@/lib/colors';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import { SwitchPowerButtonImage } from '../../deviceCard/SwitchPowerButtonImage';
import { metricToneColor, metricValueColor } from './tones';

type Props = {
  label: string;
  /** The state in words; empty while it is unknown. */
  value: string;
  active: boolean;
  offline: boolean;
  /** How long commands still pass without the control password. */
  authorizationText?: string;
  /** A command is under way. */
  loading: boolean;
  /** False while the device can't be read: then there is nothing to switch. */
  hasDevice: boolean;
  onPress: () => void;
};

/** Whether a device is on, and the button that changes it. */
export function DeviceSwitchStatusCard({ label, value, active, offline, authorizationText, loading, hasDevice, onPress }: Props) {
  const color = offline ? metricToneColor('muted') : active ? metricToneColor('accent') : metricValueColor(value);
  return (
    <Card style={{ minHeight: 84, flexDirection: 'row', alignItems: 'center', gap: 12 }}>
      <View style={{ flex: 1, gap: 6 }}>
        <Text kind="label" color={colors.quiet}>
          {label}
        </Text>
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 }}>
          <Text strong fontSize={20} lineHeight={24} color={color}>
            {value || DEVICE_EMPTY_TEXT}
          </Text>
          {loading && <CupertinoActivityIndicator size="small" />}
          {authorizationText ? (
            <View style={{ paddingHorizontal: 8, paddingVertical: 3, borderRadius: 8, backgroundColor: getPillBackgroundColor(colors.chosen) }}>
              <Text figures kind="caption" color={colors.chosen}>
                {authorizationText}
              </Text>
            </View>
          ) : null}
        </View>
      </View>
      {hasDevice && (
        <Touchable role="switch" aria-checked={active} label={label} busy={loading} onPress={onPress} style={{ opacity: 1 }}>
          <SwitchPowerButtonImage state={offline ? 'offline' : active ? 'on' : 'off'} size={58} opacity={loading ? 0.6 : 1} />
        </Touchable>
      )}
    </Card>
  );
}
