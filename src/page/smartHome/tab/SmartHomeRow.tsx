/*
 * Lays out one list row from whichever of the three contents it carries: a climate summary, device
 * totals or device cards. Cards are spread to both edges, and a lone one stays at the left. A
 * switch press is handed to the page with its device.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { toText } from '@/lib/text';
import { readDeviceId } from '@/models/smartHome/records';
import type { DeviceStatusStatistic, SmartHomeDeviceRecord } from '@/services/api/smartHome';
import { DeviceCard } from '../deviceCard/DeviceCard';
import type { resolveRoomClimateSummary } from './roomClimate';
import { DeviceTotalCard } from './DeviceTotalCard';
import { RoomClimateSummaryCard } from './RoomClimateSummaryCard';

/**
 * The page fills just one of the optional fields for each row; the key is for the list.
 */
export type Row = {
  key: string;
  /**
   * Null is allowed by the resolver's type and draws nothing.
   */
  climate?: ReturnType<typeof resolveRoomClimateSummary>;
  types?: DeviceStatusStatistic[];
  devices?: SmartHomeDeviceRecord[];
};

/**
 * The room name is used only for devices that bring none of their own. While isSwitching is set,
 * the switches of all cards in the row are locked, not just the one pressed.
 */
type Props = { row: Row; roomName: string; isSwitching: boolean; onSwitch: (device: SmartHomeDeviceRecord) => unknown };

/** One row of the tab, drawn anew only when it changes: a long list scrolls on. */
export const SmartHomeRow = memo(function SmartHomeRow({ row: { climate, types, devices }, roomName, isSwitching, onSwitch }: Props) {
  return (
    <View style={{ flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 16, paddingBottom: 14 }}>
      {climate && <RoomClimateSummaryCard {...climate} />}
      {types?.map((type, index) => (
        <DeviceTotalCard key={index} device={type} />
      ))}
      {devices?.map((device, index) => (
        <DeviceCard
          key={readDeviceId(device) || index}
          device={device}
          roomTile
          roomDisplayText={toText(device.roomName) || roomName}
          switchControlDisabled={isSwitching}
          onSwitchControl={() => void onSwitch(device)}
        />
      ))}
    </View>
  );
});
