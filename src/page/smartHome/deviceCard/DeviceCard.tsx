import { useTheme } from '@tamagui/core';
import { useTranslation } from 'react-i18next';
import { Pressable, useWindowDimensions, View } from 'react-native';
import Svg, { Circle, Path } from 'react-native-svg';
import { DeviceVisualImage } from '@/components/devicePictures/DeviceVisualImage';
import { RoundedAlertTriangle } from '@/components/devicePictures/RoundedAlertTriangle';
import { Icon } from '@/components/ui/Icon';
import { useLetterScale } from '@/components/ui/letterScale';
import { Text } from '@/components/ui/Text';
import { useNavigateOnce } from '@/hooks/navigation';
import { useOwnTap } from '@/hooks/useOwnTap';
import { toText } from '@/lib/text';
import { isDeviceAlarmActive } from '@/models/energyDevices/deviceOverview';
import { getSmartHomeCardControlKind } from '@/models/smartHome/deviceRegistry';
import { getSmartHomeDeviceDetailPath, isSmartHomeDeviceOffline } from '@/models/smartHome/deviceRoute';
import { resolveSmartHomeDeviceVisual } from '@/models/smartHome/deviceVisual';
import type { SmartHomeDeviceRecord } from '@/services/api/smartHome';
import { useAuthStore } from '@/stores/auth';
import { useSelectedSiteId } from '@/stores/site';
import {
  countFittingItems,
  getCardSummaryColor,
  isPowerOn,
  resolveCardSummaryItems,
  resolveCurtainCardState,
  ROOM_SHARE,
  type CardSummaryItem,
} from './cardSummary';
import { CardWrapper } from './CardWrapper';
import { DeviceCardImageBox } from './DeviceCardImage';
import { getCardContentWidth, SMART_HOME_DEVICE_CARD_LAYOUT as layout } from './deviceCardLayout';
import { SwitchPowerButtonImage } from './SwitchPowerButtonImage';

const ALARM_SIZE = 28;
/** The button answers this far beyond its picture. */
const REACH = 8;

const SignalIcon = ({ isOffline }: { isOffline: boolean }) => {
  const color = isOffline ? 'rgba(255,255,255,0.42)' : '#24c56f';
  return (
    <Svg width={16} height={16} viewBox="0 0 24 24" aria-hidden>
      <Path d="M2.5 9.5 A13.5 13.5 0 0 1 21.5 9.5 M6 13.5 A8.5 8.5 0 0 1 18 13.5" fill="none" stroke={color} strokeWidth={2.6} strokeLinecap="round" />
      <Circle cx={12} cy={18} r={2.4} fill={color} />
    </Svg>
  );
};

const summaryType = { fontSize: layout.summaryFontSize, lineHeight: layout.summaryLineHeight };

type SummaryItemProps = {
  text: string;
  color: string;
  isFirst: boolean;
  /** Of the line; without it the item gives way to the others. */
  mostWidth?: `${number}%`;
};

/** One item with the line before it. */
const SummaryItem = ({ text, color, isFirst, mostWidth }: SummaryItemProps) => (
  <View style={{ flexDirection: 'row', minWidth: 0, ...(mostWidth ? { maxWidth: mostWidth } : { flexShrink: 1 }) }}>
    {!isFirst && (
      <Text {...summaryType} marginLeft={layout.summaryGap} marginRight={layout.summaryItemGap} color="rgba(255,255,255,0.36)" aria-hidden>
        |
      </Text>
    )}
    <Text {...summaryType} figures numberOfLines={1} flexShrink={1} color={color}>
      {text}
    </Text>
  </View>
);

function SummaryLine({ items }: { items: CardSummaryItem[] }) {
  const { t } = useTranslation('smartHome');
  const letterScale = useLetterScale();
  const width = getCardContentWidth(useWindowDimensions().width);
  const texts = items.map(({ text, translateText }) => (translateText ? t(text) : text));
  const hasRoom = items[0]?.tone === 'room';
  const count = countFittingItems(texts, hasRoom, width / letterScale);
  const readingWidth = `${100 * (hasRoom ? 1 - ROOM_SHARE : 1)}%` as const;
  return (
    <View style={{ flexDirection: 'row', height: layout.summaryLineHeight * letterScale, marginTop: layout.summaryMarginTop, overflow: 'hidden' }}>
      {items.slice(0, count).map(({ tone }, index) => (
        <SummaryItem
          key={index}
          text={texts[index]!}
          color={getCardSummaryColor(tone)}
          isFirst={index === 0}
          mostWidth={tone === 'room' ? undefined : readingWidth}
        />
      ))}
      {count < items.length && (
        <Text {...summaryType} marginLeft={layout.summaryItemGap} color={getCardSummaryColor('room')}>
          …
        </Text>
      )}
    </View>
  );
}

export function Tick({ isSelected }: { isSelected: boolean }) {
  const blue = useTheme().systemBlue.get();
  return (
    <View
      style={{
        width: 22,
        height: 22,
        borderRadius: 5,
        borderWidth: 2,
        alignItems: 'center',
        justifyContent: 'center',
        borderColor: isSelected ? blue : '#777',
        backgroundColor: isSelected ? blue : 'transparent',
      }}
    >
      {isSelected && <Icon name="check" size={18} />}
    </View>
  );
}

type Props = {
  device: SmartHomeDeviceRecord;
  /** Shows the live data, and the power button of the types that have one. */
  roomTile?: boolean;
  roomDisplayText?: unknown;
  onSwitchControl?: () => void;
  switchControlDisabled?: boolean;
  selectable?: boolean;
  selected?: boolean;
  onToggle?: () => void;
  onLongPress?: () => void;
};

/** One smart-home device: its picture, name, link and state. A press opens its page. */
export function DeviceCard({
  device,
  roomTile = false,
  roomDisplayText,
  onSwitchControl,
  switchControlDisabled = false,
  selectable = false,
  selected = false,
  onToggle,
  onLongPress,
}: Props) {
  const siteId = useSelectedSiteId();
  const temperatureUnit = useAuthStore((state) => state.user.temperature);
  const navigate = useNavigateOnce();
  const name = toText(device.deviceName);
  const isOffline = isSmartHomeDeviceOffline(device);
  const hasAlarm = isDeviceAlarmActive(device.alarmStatus);
  const isUnknown = device.isStateUnknown === true;
  const hasPowerButton = roomTile && !selectable && !isUnknown && getSmartHomeCardControlKind(device.devTypeId ?? device.deviceTypeId) === 'switch';
  const isLit = !isOffline && isPowerOn(device);
  // An offline device answers a press too: the screen tells why nothing happens.
  const isBusy = switchControlDisabled && !isOffline;
  const pressSwitch = useOwnTap(name, onSwitchControl);

  const corner = (
    <View
      pointerEvents="box-none"
      style={{ position: 'absolute', top: layout.contentPaddingTop, right: layout.contentPaddingX, flexDirection: 'row', alignItems: 'center', gap: 8 }}
    >
      {hasAlarm && <RoundedAlertTriangle size={ALARM_SIZE} />}
      {hasPowerButton && (
        // Browsers let a press through a disabled button; it must not open the card below.
        <View style={{ margin: -REACH }}>
          <Pressable
            role="switch"
            aria-checked={isLit}
            aria-label={name}
            disabled={isBusy || !onSwitchControl}
            onPress={pressSwitch}
            style={{ padding: REACH }}
          >
            <SwitchPowerButtonImage state={isOffline ? 'offline' : isLit ? 'on' : 'off'} size={layout.switchButtonSize} opacity={isBusy ? 0.55 : 1} />
          </Pressable>
        </View>
      )}
      {selectable && <Tick isSelected={selected} />}
    </View>
  );

  return (
    <CardWrapper
      onPress={selectable ? () => onToggle?.() : () => navigate(getSmartHomeDeviceDetailPath({ ...device, homeId: siteId }))}
      onLongPress={onLongPress}
      checked={selectable ? selected : undefined}
      corner={corner}
      innerStyle={{ paddingHorizontal: layout.contentPaddingX, paddingTop: layout.contentPaddingTop, paddingBottom: layout.contentPaddingBottom }}
    >
      <DeviceCardImageBox>
        <DeviceVisualImage
          visual={resolveSmartHomeDeviceVisual(device, undefined, { context: 'card', temperatureUnit })}
          size={layout.imageSize}
          opacity={isOffline ? 0.45 : 1}
          curtainState={resolveCurtainCardState(device)}
        />
      </DeviceCardImageBox>
      <View style={{ flexDirection: 'row', gap: layout.summaryGap, minHeight: 2 * layout.titleLineHeight, marginTop: layout.titleMarginTop }}>
        <Text strong numberOfLines={2} flex={1} fontSize={layout.titleFontSize} lineHeight={layout.titleLineHeight}>
          {name}
        </Text>
        <View style={{ width: 18, alignItems: 'center', paddingTop: 1 }}>{!isUnknown && <SignalIcon isOffline={isOffline} />}</View>
      </View>
      <SummaryLine items={resolveCardSummaryItems(device, { roomTile, roomDisplayText })} />
    </CardWrapper>
  );
}
