import { useId } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Defs, LinearGradient, Rect, Stop } from 'react-native-svg';
import { SmartHomeDevicePicture } from '@/components/devicePictures/DeviceVisualImage';
import { Text } from '@/components/ui/Text';
import { DEVICE_EMPTY_TEXT } from '@/lib/displayText';
import type { Loose } from '@/lib/read';
import { toText } from '@/lib/text';
import { resolveSmartHomeDeviceVisual } from '@/models/smartHome/deviceVisual';
import { normalizeCommunicationStatusLabel } from './gatewayTexts';

/** Lets a serial number wrap after any character. */
const allowBreakBetweenChars = (text: string) => [...text].join('\u200B');

/** What the gateway is, and whether it can be reached. */
export function GatewayCard({ detail }: { detail: Loose | undefined }) {
  const { t } = useTranslation('smartHome');
  const { deviceName, deviceModel, assetNo, communicationStatus, communicationStatusName } = detail ?? {};
  const [model, serial] = [toText(deviceModel), toText(assetNo) || DEVICE_EMPTY_TEXT];
  const status = normalizeCommunicationStatusLabel(communicationStatus, communicationStatusName);
  const isOffline = status === '离线' || !status;
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 12, padding: 16, borderRadius: 16, overflow: 'hidden' }}>
      <Ground />
      <View style={{ width: 52, height: 52, borderRadius: 14, alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(255,255,255,0.2)' }}>
        <SmartHomeDevicePicture name={resolveSmartHomeDeviceVisual({ ...detail, deviceTypeId: 'roru' }, undefined, { context: 'detail' }).image} size={46} />
      </View>
      <View style={{ flex: 1, gap: 4 }}>
        <View style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
          <Text strong flex={1} numberOfLines={1}>
            {toText(deviceName) || t('RORU 网关')}
          </Text>
          <View style={{ paddingHorizontal: 10, paddingVertical: 2, borderRadius: 12, backgroundColor: isOffline ? 'rgba(255,255,255,0.88)' : '#FFFFFF' }}>
            <Text kind="caption" strong color={isOffline ? '#6B7280' : '#007A6C'}>
              {status ? t(status) : DEVICE_EMPTY_TEXT}
            </Text>
          </View>
        </View>
        <Text kind="caption">{allowBreakBetweenChars(model ? `${model} · SN:${serial}` : `SN : ${serial}`)}</Text>
      </View>
    </View>
  );
}

function Ground() {
  const id = useId();
  return (
    <View style={StyleSheet.absoluteFill} aria-hidden>
      <Svg width="100%" height="100%">
        <Defs>
          <LinearGradient id={id} x1="0" y1="0" x2="1" y2="1">
            <Stop offset="0" stopColor="#0070D8" />
            <Stop offset="1" stopColor="#01AEE8" />
          </LinearGradient>
        </Defs>
        <Rect width="100%" height="100%" fill={`url(#${id})`} />
        {[24, 44, 64].map((radius) => (
          <Circle key={radius} cx="88%" cy={0} r={radius} fill="none" stroke="#FFFFFF" strokeOpacity={0.14} strokeWidth={2} />
        ))}
      </Svg>
    </View>
  );
}
